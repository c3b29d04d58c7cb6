/*
 * Binds a fixed first title, then names the new leader in the second title and both leaders in the
 * body.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about a new leader of the alliance.</summary>
public sealed class AllianceLeaderChangedMailData : MailData<AllianceLeaderChangedSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceLeaderChanged");
    }

    protected override void OnSummary(AllianceLeaderChangedSchema summary)
    {
        BindSecondTitle("AllianceLeaderChanged", summary.newLeaderName);
        // The order of the arguments matters to the text: the old leader comes first, then the new
        // one.
        BindBody("AllianceLeaderChanged", summary.oldLeaderName, summary.newLeaderName);
    }
}
