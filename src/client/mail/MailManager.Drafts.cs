using Engine;
using NetworkMessage;

namespace Verdanth;

// Unsent letters. The device keeps them for each character, since the server knows nothing of them.
public sealed partial class MailManager
{
    private long _lastDraftId = long.MinValue;

    private static string DraftsKey => OrvekPlayerPrefsKey.OfCharacter("MailDrafts");

    private IEnumerable<MailDataBase> Drafts =>
        GetMailsOfCategory(EMailCategory.Personal)
            .RawMailGroups.SelectMany(static group => group.RawMails)
            .Where(static mail => mail.IsTemporaryMail);

    /// <summary>For a letter that is being begun. Below all ids of the server, and higher than that of any older draft.</summary>
    public long NewDraftId() => ++_lastDraftId;

    /// <summary>The newest unsent letter of this kind, or null.</summary>
    public UIMailViewModel? FindDraft(EMailContentsType type) =>
        Drafts.Where(mail => mail.ContentsType == type).MaxBy(static mail => mail.MailId)?.MailViewModel;

    /// <summary>Keeps a draft, but none to an alliance that the player has left.</summary>
    public void AddMailLocally(MailDataBase mail)
    {
        if (mail.ContentsType == EMailContentsType.AllianceMessage && !AllianceManager.Instance.IsJoined)
            return;
        GetMailsOfCategory(mail.Category).AddMail(mail);
        SaveDrafts();
    }

    public void DeleteDraft(long draftId)
    {
        GetMailsOfCategory(EMailCategory.Personal).RemoveMail(draftId);
        SaveDrafts();
    }

    public void DeleteDrafts(EMailContentsType type)
    {
        foreach (var draft in Drafts.Where(mail => mail.ContentsType == type).ToArray())
            DeleteDraft(draft.MailId);
    }

    private void LoadDrafts()
    {
        List<KeptDraft> kept = [];
        OrvekPlayerPrefs.TryGetDataUnique(DraftsKey, ref kept);
        foreach (var (type, time, title, body, pinned, others, isReply) in kept)
        {
            var draft = MailUtil.CreateTemporaryMailData(NewDraftId(), type, title, body, pinned, others, isReply);
            draft.DateTime = time;
            GetMailsOfCategory(draft.Category).AddMail(draft);
        }
    }

    private void SaveDrafts()
    {
        List<KeptDraft> drafts = [.. Drafts.OrderBy(static mail => mail.MailId).Select(Describe)];
        OrvekPlayerPrefs.SetDataUnique(DraftsKey, drafts);
    }

    private static KeptDraft Describe(MailDataBase draft)
    {
        var view = draft.MailViewModel;
        var texts = view.GetValue<TranslateInfo>(EMailCommonPropertyID.TranslateInfo)!;
        return new KeptDraft(
            draft.ContentsType,
            draft.DateTime,
            texts.GetSourceText(LetterParts.Title) ?? "",
            texts.GetSourceText(LetterParts.Body) ?? "",
            draft.TemporaryPinnedRecipientsList,
            draft.TemporaryRecipientsList,
            view.GetValue<bool>(EMailCommonPropertyID.IsReplyMail)
        );
    }

    private sealed record KeptDraft(
        EMailContentsType Type,
        DateTime Time,
        string Title,
        string Body,
        List<MailUserInfo> Pinned,
        List<MailUserInfo> Others,
        bool IsReply
    );
}
