namespace Verdanth;

// Drafts, which are unsent letters. They are saved on this device for each character; the server has none.
public sealed partial class MailManager
{
    private long _lastDraftId = long.MinValue;

    private static string DraftsKey => OrvekPlayerPrefsKey.OfCharacter("MailDrafts");

    private IEnumerable<MailDataBase> Drafts =>
        GetMailsOfCategory(EMailCategory.Personal)
            .RawMailGroups.SelectMany(static group => group.RawMails)
            .Where(static mail => mail.IsTemporaryMail);

    /// <summary>Returns the id for a new draft. It is below all ids from the server, and above the ids of older drafts.</summary>
    public long NewDraftId() => ++_lastDraftId;

    /// <summary>Returns the newest draft of this kind; null when there is none.</summary>
    public UIMailViewModel? FindDraft(EMailContentsType type) =>
        Drafts.Where(mail => mail.ContentsType == type).MaxBy(static mail => mail.MailId)?.MailViewModel;

    /// <summary>Adds a draft and saves it. A draft to an alliance that the player has left is dropped.</summary>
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
