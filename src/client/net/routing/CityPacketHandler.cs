using NetworkMessage;
using Verdanth;

namespace ClientNetwork;

/// The buildings of the player's city.
internal sealed class CityPacketHandler : PacketHandler
{
    private static VillageManager Villages => VillageManager.Instance;

    protected override void Bind()
    {
        On<SC_INIT_BUILDING_DATA>(message => Villages.OnSC_INIT_BUILDING_DATA(message));
        On<SC_CHANGE_BUILDING_DATA>(message => Villages.OnSC_CHANGE_BUILDING_DATA(message));
    }
}
