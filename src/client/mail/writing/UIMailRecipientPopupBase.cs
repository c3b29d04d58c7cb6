using DataCenter;

namespace Verdanth;

/// <summary>
/// The window in which a letter's recipients are chosen. Its two pages change the same choice, which takes effect only when it is
/// confirmed.
/// </summary>
public sealed class UIMailRecipientPopupBase : UIPopupBase
{
    [Required]
    private UIORVEKButton ConfirmButton;

    [Required]
    private UITab Tab;

    [Required]
    private UINormalRecipientPanelBase NormalRecipientPanel;

    [Required]
    private UIAllianceRecipientPanelBase AllianceRecipientPanel;
    private readonly MailRecipients _recipients = new();

    /// <summary>Called with the pinned recipients, whom the player cannot remove, and the others.</summary>
    public Action<IEnumerable<MailUserInfo>, IEnumerable<MailUserInfo>>? OnConfirm { get; set; }

    public void SetupRecipients(List<MailUserInfo> pinnedUsers, List<MailUserInfo> normalUsers) =>
        _recipients.Reset(pinnedUsers, normalUsers);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        NormalRecipientPanel.SetupSelectedMailRecipients(_recipients);
        AllianceRecipientPanel.SetupSelectedMailRecipients(_recipients);
        Tab.OnTabItemClick.Listen(_disposables, ShowPage);
        Tab.ForceToggleOnWithNotify(0);
        ConfirmButton.OnClick.Listen(_disposables, Confirm);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        OnConfirm = null;
        _recipients.Reset([], []);
    }

    private void ShowPage(int index)
    {
        NormalRecipientPanel.SetActiveSafe(index == 0);
        AllianceRecipientPanel.SetActiveSafe(index != 0);
    }

    private void Confirm()
    {
        OnConfirm?.Invoke(_recipients.Pinned, _recipients.Normal);
        Close();
    }
}
