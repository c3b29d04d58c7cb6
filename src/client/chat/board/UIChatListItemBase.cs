/*
 * Fills one row of the room list from a ChatRoom and reports taps on it. The chat window calls
 * SetData again whenever its rooms change, so each call sets all the visible parts anew. The click
 * listener is added separately, in CheckBindings, and reads the room and the callback only when a
 * tap comes, so a tap reports the room that was set last.
 */
using DataCenter;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>The row of a room in the list of chat rooms, with the room's last line and the number of unread ones.</summary>
public sealed class UIChatListItemBase : UIWidget
{
    [Required]
    private Label TitleText,
        LatestMessage,
        LatestMessageTime;

    [Required]
    private Picture RoomIcon;

    [Required]
    private UIUserThumbnailWidget _listener;

    [Required]
    private SceneObject _selected;

    [Required]
    private Reddot Reddot;

    [Required]
    private UIORVEKButton Button;

    private Action<ChatRoom>? _chosen;

    public ChatRoom? MyChatRoom { get; private set; }

    public void SetData(ChatRoom room, bool isSelected, Action<ChatRoom> chosen)
    {
        // Binds the dot anew only when the row gets another room. This must come before MyChatRoom
        // is set below, or the two would be equal and the dot would stay unbound.
        if (room != MyChatRoom)
            Reddot.UpdateReddotBinding(
                new HasChatRoomReddot
                {
                    ChatCategory = room.ChatCategory,
                    RoomId = room.Id,
                    ActivationTag = ReddotTagHelper.ChatReddotTag.TagValue,
                }
            );
        MyChatRoom = room;
        _chosen = chosen;
        _selected.Active = isSelected;
        RoomIcon.Sprite = ChatResource.Instance.GetChatIcon(room.ChatCategory);
        _listener.Owner.Active = room.Listener is not null;
        _listener.Interactable = false;
        if (room.Listener is { } other)
            _listener.UpdateProfileImage(other.profileImageIndex);
        TitleText.Text = Markup.Literal(room.ChatRoomName);
        LatestMessage.Text = Markup.Literal(room.LatestChatData?.Message);
        // Both times are made local before the comparison, so the day changes at the player's own
        // midnight: at 00:10, a line from 23:50 shows its date instead of its time.
        var isOfToday = TimeUtil.IsSameDayOfYear(TimeUtil.Now.ToLocalTime(), room.LatestMessageTime.ToLocalTime());
        var format = isOfToday ? ETimeFormat.LocalTimeShort : ETimeFormat.LocalDateShort;
        LatestMessageTime.Text = room.LatestChatData is null ? "" : GetTimeString(room.LatestMessageTime, format);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        Button.OnClick.Listen(Life, () => _chosen?.Invoke(MyChatRoom!));
    }
}
