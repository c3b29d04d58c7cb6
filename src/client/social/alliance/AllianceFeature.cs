/*
 * Routes the server's alliance messages to the alliance manager and its support system, and closes
 * the alliance windows when a member is kicked. It keeps no state itself: open requests and vision
 * data live in those two objects.
 */
using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The player's alliance.</summary>
internal sealed class AllianceFeature : GameFeature
{
    protected override void Bind()
    {
        On<SC_ALLIANCE_MEMBER_KICKED_NOTIFY>(_ => UIManager.Instance.CloseAllianceUI());
        On<SC_ALLIANCE_SUPPORT_ADD>(message => AllianceManager.Instance.SupportSystem.AddSupportRegister(message));
        On<SC_ALLIANCE_SUPPORT_DELETE>(message => AllianceManager.Instance.SupportSystem.DeleteSupportRegister(message));
        On<SC_INIT_ALLIANCE_CITY>(message => AllianceManager.Instance.OnSC_INIT_ALLIANCE_CITY(message));
        On<SC_CHANGE_ALLIANCE_CITY>(message => AllianceManager.Instance.OnSC_CHANGE_ALLIANCE_CITY(message));
        On<SC_REMOVE_ALLIANCE_CITY>(_ => AllianceManager.Instance.ClearVisionData());
    }

    /// <summary>
    /// Clears the same vision data as the removal of an alliance city does.
    /// </summary>
    public override void ClearWorld() => AllianceManager.Instance.ClearVisionData();
}
