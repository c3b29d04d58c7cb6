using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One engagement: when and where, the player's side on the left, the other on the right.</summary>
public sealed class UIBattleReportLogBase : UIBase
{
    [Required]
    private UIBattleReportLogItemBase LeftDetail = null!,
        RightDetail = null!;
    private UIORVEKText? BattleStartTimeText;
    private UIPositionShortcutBase? PositionShortcut;

    /// <summary>Tells the engagements of a long battle apart. The mail's head and the sides tell when and where a single one was.</summary>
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
