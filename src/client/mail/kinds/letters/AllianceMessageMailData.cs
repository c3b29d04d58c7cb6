using DataCenter;

namespace Verdanth;

/// <summary>A letter to the whole alliance. Its draft is not listed in the mailbox.</summary>
public sealed class AllianceMessageMailData : LetterMailData<PersonalMailSchema, PersonalMailDetailSchema>
{
    public override bool IsVisibleMail => !IsTemporaryMail;

    protected override void OnSummary(PersonalMailSchema summary)
    {
        Bind(EMailCommonPropertyID.FirstTitle, () => MailUtil.GetMailUserAllianceFullName(summary.sender));
        BindTitle(summary.title, "AllianceMail");
        BindDetailAddress(summary.detailUrl);
        Bind(EMailCommonPropertyID.Sender, () => summary.sender);
    }

    protected override void OnDetail(PersonalMailDetailSchema detail) => BindMainText(detail.mainText);
}
