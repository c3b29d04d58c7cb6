using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>An alliance would like to have the player. Its body repeats its title.</summary>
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
