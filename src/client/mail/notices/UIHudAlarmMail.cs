using DataCenter;

namespace Verdanth;

/// <summary>The banner on the main screen that announces a discovery or a crowded hospital. A tap opens the mail.</summary>
public sealed class UIHudAlarmMail : UIWidget
{
    [Required]
    private UIORVEKButton _button;
    private Picture? _iconImage;
    private Label? _messageText;

    // Seconds until the banner closes.
    private float _lifeTime = 8;

    // Seconds until the next banner may replace this one.
    private float _duplicateCloseTime = 3;
    private MailDataBase? _mailDataBase;

    public long MailId => _mailDataBase?.MailId ?? 0;

    /// <summary>The `GameClock.RealTime` from which the next banner may replace this one.</summary>
    public double DuplicateCloseTime { get; private set; }

    public void SetData(MailDataBase mail)
    {
        _mailDataBase = mail;
        _iconImage.SetSpriteSafe(mail.MailViewModel.GetValue<Sprite?>(EMailCommonPropertyID.ListIcon));
        _messageText.SetTextSafe(MessageOf(mail));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        DuplicateCloseTime = GameClock.RealTime + _duplicateCloseTime;
        _button.OnClick.Listen(_disposables, OpenMail);
        _disposables.Run(CloseLater);
    }

    private static string MessageOf(MailDataBase mail) =>
        mail switch
        {
            MemorialMailData { SummaryData: { } memorial } => MemorialMailData.GetDescription(memorial.state),
            FindOccupiedMailData => mail.MailViewModel.GetValue(EMailCommonPropertyID.SecondTitle, "")!,
            HospitalCapacityCautionMailData or HospitalCapacityExcessMailData => MailTexts.Summary($"{mail.ContentsType}"),
            _ => "",
        };

    private async Task CloseLater(CancellationToken token)
    {
        await Wait.RealSeconds(_lifeTime, token);
        Close();
    }

    private void OpenMail()
    {
        if (_mailDataBase is { } mail && MailManager.Instance.GetMailsOfCategory(mail.Category).FindGroupOfMail(mail.MailId) is { } group)
            UIMailPopupBase.Open(mail.Category, group);
    }
}
