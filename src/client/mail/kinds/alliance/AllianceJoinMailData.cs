using DataCenter;

namespace Verdanth;

/// <summary>The mail for a player who has joined an alliance.</summary>
public sealed class AllianceJoinMailData : MailData<AllianceJoinSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceJoin");
        BindBody("AllianceJoin_Default");
    }

    protected override void OnSummary(AllianceJoinSchema summary) => BindSecondTitle("AllianceJoin", summary.allianceInitial);
}
