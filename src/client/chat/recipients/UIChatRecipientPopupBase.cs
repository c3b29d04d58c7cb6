/*
 * Switches between two panels, the search and the alliance list, and opens a personal chat with
 * the recipient of the panel whose tab is selected. Each panel keeps its own choice, which is read
 * only on confirmation.
 */
namespace Verdanth;

/// <summary>The window that starts a personal chat, with a player found by name or with a member of the alliance.</summary>
public sealed class UIChatRecipientPopupBase : UIPopupBase
{
    private const int SearchTab = 0;
    private const int AllianceTab = 1;

    [Required]
    private UITab CategoryTab;

    [Required]
    private UINormalChatRecipientPanel NormalChatRecipientPanel;

    [Required]
    private UIAllianceChatRecipientPanel AllianceChatRecipientPanel;

    [Required]
    private UIORVEKButton ConfirmButton;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        CategoryTab.GetToggle(AllianceTab).SetActiveSafe(AllianceManager.Instance.IsJoined);
        CategoryTab.OnTabItemClick.Listen(_disposables, OnCategoryTabChanged);
        // Must come after the listener is added: the notification runs OnCategoryTabChanged, which
        // shows the search panel and hides the other.
        CategoryTab.ForceToggleOnWithNotify(SearchTab);
        ConfirmButton.OnClick.Listen(_disposables, OnConfirmButtonClicked);
    }

    private void OnCategoryTabChanged(int index)
    {
        NormalChatRecipientPanel.Owner.Active = index == SearchTab;
        AllianceChatRecipientPanel.Owner.Active = index == AllianceTab;
    }

    private void OnConfirmButtonClicked()
    {
        var target =
            CategoryTab.GetSelectedItemIndex() == SearchTab
                ? NormalChatRecipientPanel.TargetRecipient
                : AllianceChatRecipientPanel.TargetRecipient;
        // Without a recipient no chat is opened, but the window closes all the same.
        if (target is not null)
            ChatManager.Instance.OpenPersonalChat(target);
        Close();
    }
}
