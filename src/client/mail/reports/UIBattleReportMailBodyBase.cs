using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A battle, engagement by engagement.</summary>
public sealed class UIBattleReportMailBodyBase : UIMailBodyBase
{
    // These fill the view; the others follow, one a frame.
    private const int ShownAtOnce = 2;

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
            if (index >= ShownAtOnce)
                await Wait.NextFrame(token);
            LocalLogs.AddItem<UIBattleReportLogBase>(block => block.SetData(new BattleEngagement(log, battle, version, baseUrl)));
        }
    }
}
