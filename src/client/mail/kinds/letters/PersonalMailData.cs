/*
 * Heads a letter with the people on the other side of it. The summary gives the titles, the people
 * and the address of the detail, and the main text is bound once the detail is handed to OnDetail.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A letter from one player to others. The sender gets a copy.</summary>
public sealed class PersonalMailData : LetterMailData<PersonalMailSchema, PersonalMailDetailSchema>
{
    protected override void OnSummary(PersonalMailSchema summary)
    {
        var isMine = MyCharacterContextManager.Instance.IsMyCharacter(summary.sender.characterId);
        // A letter from A to B and C is headed "B, C" in A's copy and "A" in B's. A draft names
        // its receivers too.
        var others = isMine || IsTemporaryMail ? summary.receivers : [summary.sender];
        Bind(EMailCommonPropertyID.FirstTitle, () => string.Join(", ", others.Select(MailUtil.GetMailUserAllianceFullName)));
        BindTitle(summary.title);
        BindDetailAddress(summary.detailUrl);
        Bind(EMailCommonPropertyID.IsSentMail, () => isMine);
        Bind(EMailCommonPropertyID.IsReplyMail, () => summary.isReply);
        Bind(EMailCommonPropertyID.ProfileImageIndex, () => summary.sender.characterImage);
        Bind(EMailCommonPropertyID.Sender, () => summary.sender);
        Bind(EMailCommonPropertyID.Receivers, () => summary.receivers);
    }

    protected override void OnDetail(PersonalMailDetailSchema detail) => BindMainText(detail.mainText);
}
