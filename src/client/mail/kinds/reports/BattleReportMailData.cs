using DataCenter;

namespace Verdanth;

/// <summary>The report of a battle.</summary>
public sealed class BattleReportMailData : MailData<BattleReportMailSchema, GlobalLogSchema>
{
    /// <summary>Whether the player's side has beaten soldiers of this target.</summary>
    public bool IsVictoryOver(IFieldObject target) =>
        DetailData?.localSummaryLogs.Exists(fight => fight.enemyObjectId == target.GetObjectId() && fight.me.result == EBattleResult.Win)
        == true;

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
        BindEnemy(detail);
        RaidManager.Instance.TakeReport(detail);
        SpoilsManager.Instance.TakeReport(SummaryData?.mainCommander ?? 0, detail);
        LastWords.Instance.TakeReport(detail);
    }

    // Puts the enemy's name, which only the mail's details have, into the titles. Titles of a battle with several fights stay as they are,
    // since each may have had another enemy.
    private void BindEnemy(GlobalLogSchema detail)
    {
        if (detail.localSummaryLogs is not [{ } fight])
            return;
        if (RaidManager.IsRaidOnMe(fight))
        {
            BindFirstTitle("BattleReport_Raided");
            BindSecondTitle("BattleReport_Raided", fight.opponent.name);
            return;
        }
        if (IsOfGuest(SummaryData, fight.me))
            BindSecondTitle("BattleReport_Guest");
        if (BattleEngagement.GetName(fight.opponent) is { Length: > 0 } enemy)
            Bind(
                EMailCommonPropertyID.FirstTitle,
                () =>
                    StringUtil.SafeFormat(
                        StringTable.GetString(StringTable.EStringPrefix.MailSummary, $"BattleReport_{SummaryData?.result}Over"),
                        enemy
                    )
            );
    }

    /// <summary>
    /// True when the report is about an ally's troop that fought for the player's city. Such a report has no commander, while the player's
    /// own troops always have one.
    /// </summary>
    public static bool IsOfGuest(BattleReportMailSchema? summary, LocalSummaryMemberSchema side) =>
        summary is { mainCommander: 0 } && side.objectType == EFieldObjectType.UserTroop;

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
