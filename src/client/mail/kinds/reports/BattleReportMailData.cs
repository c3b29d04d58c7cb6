using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How a fight went.</summary>
public sealed class BattleReportMailData : MailData<BattleReportMailSchema, GlobalLogSchema>
{
    protected override void OnSummary(BattleReportMailSchema summary)
    {
        Bind(EMailCommonPropertyID.BattleReportVersion, () => summary.version);
        Bind(EMailCommonPropertyID.BaseURL, () => summary.baseUrl);
        BindDetailAddress(summary.detailUrl);
        BindFirstTitle($"BattleReport_{summary.result}");
        Bind(EMailCommonPropertyID.SecondTitle, () => CommanderLine(summary));
    }

    protected override void OnDetail(GlobalLogSchema detail)
    {
        SpoilsManager.Instance.TakeReport(SummaryData?.mainCommander ?? 0, detail);
        LastWords.Instance.TakeReport(detail);
    }

    private static string CommanderLine(BattleReportMailSchema summary)
    {
        var commanders = CommanderManager.Instance;
        if (commanders.GetCommander(summary.mainCommander) is not { } main)
            return MailTexts.Title(summary.mainCommander == 0 ? "BattleReport_Garrison" : "BattleReport_Allied");
        return commanders.GetCommander(summary.subCommander) is { } sub
            ? MailTexts.Title("BattleReport_Duo", main.Name, sub.Name)
            : MailTexts.Title("BattleReport_Solo", main.Name);
    }
}
