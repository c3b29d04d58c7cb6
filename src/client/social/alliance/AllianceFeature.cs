using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The player's alliance.</summary>
internal sealed class AllianceFeature : GameFeature
{
    protected override void Bind()
    {
        On<SC_ALLIANCE_MEMBER_KICKED_NOTIFY>(_ => UIManager.Instance.CloseAllianceUI());
    }
}
