namespace Verdanth;

/// <summary>The window in which one personal room is chosen. Its first button confirms the choice.</summary>
public sealed class UIShareUserSelectPopupBase : UIPopupBase
{
    [Required]
    private UIScrollListView _itemList;

    /// <summary>The chosen room. If it is null when the window opens, the room with the newest line is selected.</summary>
    public ChatRoom? TargetPersonalChatRoom { get; set; }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var rooms = ChatManager.Instance.ChatRooms.FindAll(static room => room.Listener is not null);
        _itemList.Show<UIChatRecipientItemBase, ChatRoom>(
            rooms,
            static (row, room) => row.SetData(room.Listener!),
            room => TargetPersonalChatRoom = room
        );
        _itemList.SelectItem(Math.Max(0, rooms.IndexOf(TargetPersonalChatRoom!)));
    }
}
