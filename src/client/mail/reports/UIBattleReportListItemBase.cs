using DataCenter;

namespace Verdanth;

/// <summary>The row of a battle report in the mailbox, with the commanders who fought.</summary>
public sealed class UIBattleReportListItemBase : UIMailListItemBase
{
    private UIStuffIconCommanderPortrait? PrimaryCommander,
        SecondaryCommander;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind(
            EMailCommonPropertyID.SummaryData,
            new BattleReportMailSchema(),
            report =>
            {
                PrimaryCommander?.ShowCommander(report.mainCommander);
                SecondaryCommander?.ShowCommander(report.subCommander);
            }
        );
    }
}
