using DataCenter;

namespace Verdanth;

/// <summary>A letter from the king to the whole kingdom. Its draft is not listed in the mailbox.</summary>
public sealed class KingdomMessageMailData : LetterMailData<KingdomMessageSchema, KingdomMessageDetailSchema>
{
    public override bool IsVisibleMail => !IsTemporaryMail;

    protected override void OnSummary(KingdomMessageSchema summary)
    {
        Bind(EMailCommonPropertyID.FirstTitle, () => MailUtil.GetMailUserAllianceFullName(summary.allianceInitial, summary.name));
        BindTitle(summary.title, "KingdomMail");
        BindDetailAddress(summary.detailUrl);
    }

    protected override void OnDetail(KingdomMessageDetailSchema detail) => BindMainText(detail.mainText);
}
