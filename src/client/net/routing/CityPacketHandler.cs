/*
 * Ties each message about buildings and decorations to the VillageManager method that handles it,
 * and holds no state of its own. Bind only sets up these ties. Villages is read inside each
 * lambda, so the manager is looked up when a message arrives, not while Bind runs.
 */
using NetworkMessage;
using Verdanth;

namespace ClientNetwork;

/// <summary>The buildings and decorations of the player's city.</summary>
internal sealed class CityPacketHandler : PacketHandler
{
    private static VillageManager Villages => VillageManager.Instance;

    protected override void Bind()
    {
        On<SC_INIT_BUILDING_DATA>(message => Villages.OnSC_INIT_BUILDING_DATA(message));
        On<SC_CHANGE_BUILDING_DATA>(message => Villages.OnSC_CHANGE_BUILDING_DATA(message));
        On<SC_INIT_DECORATION_HOLDING_DATA>(message => Villages.OnSC_INIT_DECORATION_HOLDING_DATA(message));
        On<SC_INIT_DECORATION_LAYOUT_DATA>(message => Villages.OnSC_INIT_DECORATION_LAYOUT_DATA(message));
        On<SC_CHANGE_DECORATION_HOLDING_DATA>(message => Villages.OnSC_CHANGE_DECORATION_HOLDING_DATA(message));
        On<SC_CHANGE_DECORATION_LAYOUT_DATA>(message => Villages.OnSC_CHANGE_DECORATION_LAYOUT_DATA(message));
    }
}
