/*
 * Reports a scouting that failed, under the same first title key as a successful one.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about a scout that has found out nothing.</summary>
public sealed class ScoutFailMailData : MailData<ReconFailMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("ScoutReport");
    }

    protected override void OnSummary(ReconFailMailSchema summary)
    {
        // One name is worked out from the target's type, user, template id and alliance initial,
        // then used in both texts below.
        var target = ScoutMailNames.GetScoutMailTargetName(
            summary.objectType,
            summary.targetUserName,
            summary.templateId,
            summary.targetAllianceInitial
        );
        BindSecondTitle("ScoutFailReportTitle", target);
        BindBody("ScoutFail_Default", target);
    }
}
