/*
 * Sends the place given to SetData, with the typed message, to the room that the tabs select.
 * SetData must run before HandleInitialize, which otherwise returns before it fills or connects
 * anything. The selected tab gives the category, and for personal chat a second window supplies
 * the room, kept in _targetPersonalChatRoom. The share button and the submitted text field both
 * lead to OnBtnShareClicked, where the result of sending decides whether this window stays open or
 * closes.
 */
namespace Verdanth;

/// <summary>The window that shares a place in a chat room of the player's choice, with a short message.</summary>
public sealed class UIShareLocationPopupBase : UIPopupBase
{
    [Required]
    private UIORVEKButton _btnShare,
        _btnChange;

    // The tabs are in the order of `EChatCategory`.
    [Required]
    private UITab _tab;

    [Required]
    private TextField _message;

    [Required]
    private Label _targetName,
        _position;

    private ChatPositionData? _place;
    /// <summary>
    /// Null until the player has chosen a room. It is kept when another tab is selected, so coming
    /// back to the personal tab still shows the earlier choice.
    /// </summary>
    private ChatRoom? _targetPersonalChatRoom;

    private static ChatManager Chat => ChatManager.Instance;
    /// <summary>
    /// Read from the tab on each use. The cast holds only while the tabs and the enum have the same
    /// order.
    /// </summary>
    private EChatCategory Target => (EChatCategory)_tab.GetSelectedItemIndex();

    public void SetData(ChatPositionData place) => _place = place;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_place is not { } place)
            return;
        _targetName.Text = Markup.Literal(ChatUtil.GetChatPositionTargetName(place));
        _position.Text = place.GetPositionText();
        _message.Filter = UIChatPopupBase.OnValidateInput;
        _tab.GetToggle((int)EChatCategory.AllianceChat).SetActiveSafe(AllianceManager.Instance.IsJoined);
        _tab.GetToggle((int)EChatCategory.PersonalChat).SetActiveSafe(Chat.HasAnyChatRoomInCategory(EChatCategory.PersonalChat));
        // Selects the kingdom tab without a notification, so OnTabClick does not run for it. The
        // ShowRoom call at the end sets up the button for this first tab.
        _tab.SetToggleOn((int)EChatCategory.KingdomChat, notify: false);
        _tab.OnTabItemClick.Listen(_disposables, _ => OnTabClick());
        _btnChange.OnClick.Listen(_disposables, ChooseRoom);
        _btnShare.OnClick.Listen(_disposables, OnBtnShareClicked);
        _message.Submitted.Listen(_disposables, _ => OnBtnShareClicked());
        ShowRoom();
    }

    private void OnTabClick()
    {
        ShowRoom();
        // Opens the choice on each click on the personal tab, even when a room has been chosen
        // before.
        if (Target == EChatCategory.PersonalChat)
            ChooseRoom();
    }

    private void ShowRoom()
    {
        _btnChange.Owner.Active = Target == EChatCategory.PersonalChat;
        _btnChange.Text = Markup.Literal(_targetPersonalChatRoom?.ChatRoomName ?? StringUtil.FormatUI("ShareLocation_ChooseRoom"));
    }

    private void ChooseRoom() =>
        UIManager.Instance.OpenPopupAsync<UIShareUserSelectPopupBase>(
            "UIShareUserSelectPopup",
            choice =>
            {
                // Hands over the present choice, so that the window opens with that room selected.
                // The new choice is copied back only in the button callback, so until then the
                // earlier room remains the target.
                choice.TargetPersonalChatRoom = _targetPersonalChatRoom;
                choice.SubscribeButtonEvents(_ =>
                {
                    _targetPersonalChatRoom = choice.TargetPersonalChatRoom;
                    ShowRoom();
                });
            }
        );

    private void OnBtnShareClicked()
    {
        var target = Target;
        // Without a room nothing can be sent, so this asks for one and stops; the player then has
        // to share again. The uses of _targetPersonalChatRoom further down rely on this check.
        if (target == EChatCategory.PersonalChat && _targetPersonalChatRoom is null)
        {
            ChooseRoom();
            return;
        }
        // A message of spaces only, such as "  ", counts as empty and is replaced by the default
        // text.
        var text = string.IsNullOrWhiteSpace(_message.Text) ? StringUtil.FormatUI("ShareLocation_DefaultMessage") : _message.Text;
        var result = target switch
        {
            EChatCategory.PersonalChat => Chat.Send(_targetPersonalChatRoom!, text, _place),
            EChatCategory.AllianceChat => Chat.SendAllianceChat(text, _place),
            _ => Chat.SendServerChat(text, _place),
        };
        var toasts = UIToastManager.Instance;
        // Cases that return keep the window and its message; cases that break go on to Close. The
        // default case, which includes success, first opens the chat at the room that was the
        // target.
        switch (result)
        {
            case ESendChatResult.FailBanChatTime:
                toasts.ShowToast("Failed_ShareLocation_BanChatTime");
                return;
            // Nothing was sent, so the window stays open for another try.
            case ESendChatResult.FailUndefined:
                return;
            case ESendChatResult.FailAllianceMemberKick:
                toasts.ShowToast("Failed_ShareLocation_AllianceMemberKick");
                break;
            case ESendChatResult.FailPersonalChatCondition:
                toasts.ShowToast("Failed_ShareLocation_PersonalChatCondition");
                break;
            default:
                ChatManager.OpenChatPopupByRoom(
                    target == EChatCategory.PersonalChat ? _targetPersonalChatRoom! : Chat.GetOrCreateChatRoom(target)
                );
                break;
        }
        Close();
    }
}
