using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A battle, engagement by engagement.</summary>
public sealed class UIBattleReportMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList LocalLogs = null!;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        LocalLogs.RemoveItemAll();
        Bind<GlobalLogSchema>(EMailCommonPropertyID.DetailData, battle => Bindings.Run(token => SetLocalLogs(battle, token)));
    }

    private async Task SetLocalLogs(GlobalLogSchema battle, CancellationToken token)
    {
        var version = GetPropertyValue<EBattleReportVersion>(EMailCommonPropertyID.BattleReportVersion);
        var baseUrl = GetPropertyValue<string>(EMailCommonPropertyID.BaseURL) ?? "";
        foreach (var (index, log) in battle.localSummaryLogs.Index())
        {
            // The first one fills the view; the others follow, one a frame.
            if (index > 0)
                await Wait.NextFrame(token);
            LocalLogs.AddItem<UIBattleReportLogBase>(block => block.SetData(new BattleEngagement(log, battle, version, baseUrl)));
        }
    }
}
