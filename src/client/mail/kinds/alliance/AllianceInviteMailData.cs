using DataCenter;

namespace Verdanth;

/// <summary>The mail that invites the player to an alliance. Its body shows the same text as its second title.</summary>
public sealed class AllianceInviteMailData : MailData<AllianceInviteSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("InviteAlliance");
    }

    protected override void OnSummary(AllianceInviteSchema summary)
    {
        BindSecondTitle("InviteAlliance", summary.inviteUserName, summary.allianceInitial, summary.allianceName);
        Bind(EMailCommonPropertyID.Body, () => MailViewModel.GetValue(EMailCommonPropertyID.SecondTitle, "")!);
    }
}
