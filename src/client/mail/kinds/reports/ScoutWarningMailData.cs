using DataCenter;

namespace Verdanth;

/// <summary>The mail that warns of another player's scout, which has spied on the player.</summary>
public sealed class ScoutWarningMailData : MailData<ReconWarningMailSchema>
{
    protected override void OnSummary(ReconWarningMailSchema summary)
    {
        var target = ScoutMailNames.GetScoutMailTargetSimpleName(summary.objectType, summary.targetTemplateId);
        BindFirstTitle("ScoutWarningInfo", target);
        BindSecondTitle("ScoutWarningInfo", summary.characterName, target);
        BindBody("ScoutWarningInfo", target, summary.position.ToCoordinateString(), summary.characterName);
        BindPosition(summary.position);
        RaidManager.Instance.TakeWarning(summary, DateTime);
    }
}
