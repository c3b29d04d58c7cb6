/*
 * Collects the title, body and recipients of one letter, sends it, and stores an unsent one as a
 * draft. `SetData` takes a draft or a player, and `HandleInitialize` then fills the controls from
 * those fields, so `SetData` has to come first. Each change of the texts or recipients ends in
 * `ShowState`, which sets the counter and the send button. `Send` and `HandleRelease` share
 * `_isSending`, which decides which of them stores the draft when the window closes during a
 * request.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window for writing a letter to chosen players, to the alliance or to the kingdom. An unsent letter becomes a draft, however the
/// window is closed.
/// </summary>
public sealed class UISendMailPopupBase : UIPopupBase
{
    /// <summary>
    /// The names are part of text keys: `HandleInitialize` builds "KingdomMailRecipient" from
    /// `Kingdom`, so renaming a value changes the key it looks up.
    /// </summary>
    public enum EOpenReason
    {
        Personal,
        Kingdom,
        Alliance,
    }

    [Required]
    private UIORVEKButton SendButton,
        AddRecipientsButton;

    [Required]
    private TextField TitleText,
        BodyText;

    [Required]
    private UIBaseItemList Recipients;
    private Label? BodyCount;
    private SceneObject? NoRecipients;

    private readonly MailRecipients _recipients = new();
    private UIMailViewModel? _defaultMailViewModel;
    private MailUserInfo? _defaultTargetUser;
    private EOpenReason _openReason;
    /// <summary>
    /// Id of each draft made during this opening: that of the draft being continued, or else a new
    /// one. `Send` deletes the stored draft by it.
    /// </summary>
    private long _draftId;

    // True while the letter is being sent, and after it was sent.
    private bool _isSending;

    /// <summary>
    /// Opens a letter to this player, who cannot be removed from the recipients. While the player visits another world, letters can only be
    /// sent to players of the player's home world.
    /// </summary>
    public static Task<UISendMailPopupBase?> Open(MailUserInfo target)
    {
        var isVisit = SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;
        if (isVisit && !MyCharacterContextManager.Instance.IsMyWorld(target.socialId))
        {
            UIToastManager.Instance.ShowToast("FailedWorldVisitMail");
            return Task.FromResult<UISendMailPopupBase?>(null);
        }
        return UIManager.Instance.OpenPopupAsync<UISendMailPopupBase>(
            "MailSendPopup",
            popup => popup.SetData(target, EOpenReason.Personal)
        );
    }

    public static void Open(UIMailViewModel? draft, EOpenReason reason) =>
        UIManager.Instance.OpenPopupAsync<UISendMailPopupBase>("MailSendPopup", popup => popup.SetData(draft, reason));

    /// <summary>
    /// Opens a letter to the whole alliance or kingdom. When there is a draft of such a letter, the player is asked whether to continue it.
    /// </summary>
    public static void OpenToAll(EOpenReason reason)
    {
        var mails = MailManager.Instance;
        if (mails.FindDraft(KindOf(reason)) is not { } draft)
        {
            Open(null, reason);
            return;
        }
        var question = reason == EOpenReason.Kingdom ? "UIKingdomTempMailNoticePopup" : "UIAllianceTempMailNoticePopup";
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(
            question,
            popup => popup.SubscribeButtonEvents(_ => Open(draft, reason), _ => BeginAnew())
        );

        void BeginAnew()
        {
            // The old draft goes first, so that `FindDraft` does not offer it again. The new
            // letter gets an id of its own.
            mails.DeleteDraft(IdOf(draft));
            Open(null, reason);
        }
    }

    /// <summary>
    /// Each overload clears the other's field, so at most one of draft and target player is set,
    /// and neither is left from an earlier opening.
    /// </summary>
    public void SetData(UIMailViewModel? draft, EOpenReason openReason) =>
        (_defaultMailViewModel, _defaultTargetUser, _openReason) = (draft, null, openReason);

    public void SetData(MailUserInfo sendTargetUser, EOpenReason openReason) =>
        (_defaultMailViewModel, _defaultTargetUser, _openReason) = (null, sendTargetUser, openReason);

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        TitleText.Changed.Listen(_subscriptions, _ => ShowState());
        BodyText.Changed.Listen(_subscriptions, _ => ShowState());
        SendButton.OnClickEventWithState.Listen(_subscriptions, _ => OnSendButtonClicked());
        AddRecipientsButton.OnClick.Listen(_subscriptions, OpenRecipientPopup);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var draft = _defaultMailViewModel;
        var texts = draft?.GetValue<TranslateInfo>(EMailCommonPropertyID.TranslateInfo);
        TitleText.Limit = MailUtil.GetMailTitleLimit();
        BodyText.Limit = MailUtil.GetMailBodyLimit();
        TitleText.SetQuietly(texts?.GetSourceText(LetterParts.Title));
        BodyText.SetQuietly(texts?.GetSourceText(LetterParts.Body));
        _draftId = draft is null ? MailManager.Instance.NewDraftId() : IdOf(draft);
        _isSending = false;
        AddRecipientsButton.SetActiveSafe(_openReason == EOpenReason.Personal);
        // Each branch ends in `ShowState`, so the texts and limits must be set before. The entry
        // with only a name keeps the recipients from being empty, which `CanSend` requires. It is
        // made anew even for a continued draft, whose stored recipients are not read then.
        if (_openReason != EOpenReason.Personal)
            OnRecipientConfirmed([new MailUserInfo { name = StringTable.GetUIString($"{_openReason}MailRecipient") ?? "" }], []);
        else if (_defaultTargetUser is not null)
            OnRecipientConfirmed([_defaultTargetUser], []);
        else
            OnRecipientConfirmed(
                draft?.GetValue<List<MailUserInfo>>(EMailCommonPropertyID.PinnedRecipients) ?? [],
                draft?.GetValue<List<MailUserInfo>>(EMailCommonPropertyID.NormalRecipients) ?? []
            );
        if (_openReason == EOpenReason.Alliance)
            AllianceManager.Instance.OnResetAlliance.Listen(_disposables, () => Close());
    }

    protected override void HandleRelease()
    {
        // A letter that is being sent becomes a draft only if the sending fails.
        var isEmpty = string.IsNullOrWhiteSpace(TitleText.Text) && string.IsNullOrWhiteSpace(BodyText.Text);
        // One filled field is enough: a title "Hi" with a blank body is stored, while recipients
        // alone are not.
        if (!_isSending && !isEmpty)
            MailManager.Instance.AddMailLocally(MakeDraft());
        base.HandleRelease();
        // Comes after `MakeDraft`, which reads the reason and, through `IsReply`, the old draft.
        // The argument's name picks the overload, since a bare null would fit both.
        SetData(draft: null, EOpenReason.Personal);
    }

    private bool IsReply => _defaultMailViewModel?.GetValue<bool>(EMailCommonPropertyID.IsReplyMail) == true;

    // A field's limit counts visible characters, as the server does for the title. In the body the server counts UTF-16 units, of which an
    // emoji has several.
    private bool CanSend =>
        !_isSending
        && !_recipients.IsEmpty
        && !string.IsNullOrWhiteSpace(TitleText.Text)
        && !string.IsNullOrWhiteSpace(BodyText.Text)
        && BodyText.Text.Length <= BodyText.Limit;

    /// <summary>
    /// `OpenToAll` looks for a draft by this kind and `MakeDraft` stores it under the same one, so
    /// both must use this mapping.
    /// </summary>
    private static EMailContentsType KindOf(EOpenReason reason) =>
        reason switch
        {
            EOpenReason.Kingdom => EMailContentsType.KingdomMessage,
            EOpenReason.Alliance => EMailContentsType.AllianceMessage,
            _ => EMailContentsType.PersonalUserMessage,
        };

    private static long IdOf(UIMailViewModel draft) => draft.GetValue<long>(EMailCommonPropertyID.Id);

    /// <summary>
    /// Copies the recipients into new collections, so later changes to `_recipients` leave the
    /// draft as it was.
    /// </summary>
    private MailDataBase MakeDraft() =>
        MailUtil.CreateTemporaryMailData(
            _draftId,
            KindOf(_openReason),
            TitleText.Text,
            BodyText.Text,
            [.. _recipients.Pinned],
            [.. _recipients.Normal],
            IsReply
        );

    private void OpenRecipientPopup() =>
        UIManager.Instance.OpenPopupAsync<UIMailRecipientPopupBase>(
            "MailRecipientPopup",
            popup =>
            {
                popup.SetupRecipients(_recipients.Pinned, _recipients.Normal);
                popup.OnConfirm = OnRecipientConfirmed;
            }
        );

    private void OnRecipientConfirmed(IEnumerable<MailUserInfo> pinnedUsers, IEnumerable<MailUserInfo> normalUsers)
    {
        _recipients.Reset(pinnedUsers, normalUsers);
        ShowRecipients();
    }

    private void ShowRecipients()
    {
        Recipients.MakeAnew<MailUserInfo, UIMailRecipientItemBase>(
            _recipients.All,
            (user, chip) => chip.SetMailUserInfo(user, _recipients, RemoveRecipient)
        );
        NoRecipients.SetActiveSafe(_recipients.IsEmpty);
        ShowState();
    }

    private void RemoveRecipient(MailUserInfo user)
    {
        _recipients.Choose(user, isChosen: false);
        ShowRecipients();
    }

    private void ShowState()
    {
        // Counts UTF-16 units like `CanSend`, not visible characters like the field. With a limit
        // of 500, 499 letters and one emoji of two units show "501 / 500" and dim the button,
        // though the field counts 500.
        BodyCount.SetTextSafe($"{BodyText.Text.Length} / {BodyText.Limit}");
        SendButton.State = CanSend ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    private void OnSendButtonClicked()
    {
        // Checked here too, so that a click during a request does not send the letter twice,
        // whatever the button shows.
        if (CanSend)
            Send().Forget();
    }

    private async Task Send()
    {
        // Taken before the wait, since closing the window resets these fields and another opening
        // may fill them with a different letter.
        var (reason, draft) = (_openReason, MakeDraft());
        // Tells after the wait whether this opening has ended, even if the window is open again by
        // then.
        var opening = _disposables.Token;
        _isSending = true;
        ShowState();
        var result = await (
            reason switch
            {
                EOpenReason.Alliance => MailManager.SendAllianceMail(TitleText.Text, BodyText.Text),
                EOpenReason.Kingdom => MailManager.SendKingdomMail(TitleText.Text, BodyText.Text),
                _ => MailManager.SendPersonalMail(TitleText.Text, BodyText.Text, _recipients.All, IsReply),
            }
        );
        if (result == EResultCS.Success)
            MailManager.Instance.DeleteDraft(draft.MailId);
        // `HandleRelease` stored nothing, because `_isSending` was true, so a letter that failed
        // is stored here. The controls and fields are left alone, as they may belong to a new
        // opening.
        if (opening.IsCancellationRequested)
        {
            if (result != EResultCS.Success)
                MailManager.Instance.AddMailLocally(draft);
            return;
        }
        if (result == EResultCS.Success)
        {
            // `_isSending` is still true here, which keeps `HandleRelease` from storing the sent
            // letter as a draft.
            Close();
            return;
        }
        _isSending = false;
        ShowState();
        // After other failures the window stays open for another try. Here it closes, and since
        // `_isSending` is already false, `HandleRelease` keeps the letter as a draft.
        if (result is EResultCS.FailedAllianceAuthorityCheckAllianceMailSend or EResultCS.FailedNotKingdomMailSend)
            Close();
    }
}
