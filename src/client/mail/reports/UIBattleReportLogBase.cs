using DataCenter;

namespace Verdanth;

/// <summary>One fight of a battle report: its time and position, the player's side on the left, the enemy's on the right.</summary>
public sealed class UIBattleReportLogBase : UIBase
{
    [Required]
    private UIBattleReportLogItemBase LeftDetail,
        RightDetail;
    private UIORVEKText? BattleStartTimeText;
    private UIPositionShortcutBase? PositionShortcut;

    // The time and position above each fight of a battle with several. Hidden for a single fight, where other parts of the mail show them.
    private SceneObject? _heading;
    private BattleEngagement? _engagement;

    public void SetData(BattleEngagement engagement) => _engagement = engagement;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_engagement is not { Log: var log })
            return;
        LeftDetail.Set(_engagement, isMine: true);
        RightDetail.Set(_engagement, isMine: false);
        _heading.SetActiveSafe(_engagement.Battle.localSummaryLogs.Count > 1);
        BattleStartTimeText.SetTimeTextSafe(log.startTime);
        PositionShortcut?.Set(log.position.X, log.position.Y);
    }
}
