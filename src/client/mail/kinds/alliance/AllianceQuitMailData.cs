/*
 * Binds the general text for leaving an alliance as first title, and the texts specific to
 * disbanding as second title and body.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail for a player whose alliance was disbanded.</summary>
public sealed class AllianceQuitMailData : MailData<AllianceDestroySchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceQuit");
    }

    protected override void OnSummary(AllianceDestroySchema summary)
    {
        BindSecondTitle("AllianceQuit_AllianceDisband", summary.allianceInitial);
        BindBody("AllianceQuit_AllianceDisband");
    }
}
