/*
 * Shows the letter being answered, checks the length of the answer and sends it. SetData has to
 * come before HandleInitialize, which fills the window from the letter and resets the sending
 * state. Send and HandleRelease use _isSending to settle which of them stores an unsent answer as
 * a draft.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window in which a letter is answered. The letter is shown above the input field. An unsent answer becomes a draft, however the
/// window is closed.
/// </summary>
public sealed class UIReplyMailPopupBase : UIPopupBase
{
    [Required]
    private UIORVEKButton SendButton;

    [Required]
    private TextField InputText;
    private UIUserThumbnailWidget? ThumbnailWidget;
    private Label? SenderNameText,
        TitleText,
        InputLimitText,
        SourceMailBodyText;
    private UIORVEKText? DateTimeText;
    private UIMailViewModel _targetMailViewModel = new();
    /// <summary>
    /// Drawn once for each opening, so the drafts made during it carry the same id.
    /// </summary>
    private long _draftId;

    // True while the answer is being sent, and after it was sent.
    private bool _isSending;

    private MailUserInfo Sender => _targetMailViewModel.GetValue<MailUserInfo>(EMailCommonPropertyID.Sender) ?? new MailUserInfo();
    private string Title =>
        _targetMailViewModel.GetValue<TranslateInfo>(EMailCommonPropertyID.TranslateInfo)?.GetSourceText(LetterParts.Title) ?? "";
    /// <summary>
    /// Limit is set in HandleInitialize. Text of exactly that length can still be sent, while empty
    /// text cannot.
    /// </summary>
    private bool CanSend => !_isSending && InputText.Text.Length > 0 && InputText.Text.Length <= InputText.Limit;

    public void SetData(UIMailViewModel mailViewModel) => _targetMailViewModel = mailViewModel;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        ThumbnailWidget?.UpdateProfileImage(Sender.characterImage);
        SenderNameText.SetTextSafe(Markup.Literal(Sender.name));
        TitleText.SetTextSafe(Markup.Literal(Title));
        DateTimeText.SetTimeTextSafe(_targetMailViewModel.GetValue<DateTime>(EMailCommonPropertyID.DateTime));
        SourceMailBodyText.SetTextSafe(_targetMailViewModel.GetValue<string>(EMailCommonPropertyID.Body));
        InputText.Limit = MailUtil.GetMailBodyLimit();
        InputText.SetQuietly("");
        InputText.Changed.Listen(_disposables, _ => ShowState());
        SendButton.OnClickEventWithState.Listen(_disposables, _ => Send(_disposables.Token).Forget());
        _draftId = MailManager.Instance.NewDraftId();
        _isSending = false;
        ShowState();
    }

    protected override void HandleRelease()
    {
        // An answer that is being sent becomes a draft only if the sending fails.
        if (!_isSending && InputText.Text.Length > 0)
            MailManager.Instance.AddMailLocally(MakeDraft());
        // Runs last, since the draft above is made from the window's own input.
        base.HandleRelease();
    }

    protected override void HandleOpenComplete()
    {
        base.HandleOpenComplete();
        InputText.HasFocus = true;
    }

    private MailDataBase MakeDraft() =>
        MailUtil.CreateTemporaryMailData(
            _draftId,
            EMailContentsType.PersonalUserMessage,
            Title,
            InputText.Text,
            [Sender],
            [],
            isReply: true
        );

    private void ShowState()
    {
        InputLimitText.SetTextSafe($"{InputText.Text.Length} / {InputText.Limit}");
        SendButton.State = CanSend ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    private async Task Send(CancellationToken opening)
    {
        if (!CanSend)
            return;
        // Taken before the wait, because the input may be cleared or refilled once the window has
        // closed.
        var draft = MakeDraft();
        _isSending = true;
        ShowState();
        var result = await MailManager.SendPersonalMail(Title, InputText.Text, [Sender], isReply: true);
        // The token belongs to the opening in which the send began. If the window was released
        // meanwhile, HandleRelease made no draft because _isSending was true, so a failure has to
        // store it here.
        if (opening.IsCancellationRequested)
        {
            if (result != EResultCS.Success)
                MailManager.Instance.AddMailLocally(draft);
            return;
        }
        if (result == EResultCS.Success)
        {
            // _isSending stays true, so HandleRelease makes no draft of an answer that was sent.
            Close();
            return;
        }
        // The window is still open and keeps the text, so sending is allowed again for another
        // try.
        _isSending = false;
        ShowState();
    }
}
