using Engine;

namespace Verdanth;

/// <summary>The choice of one personal room. Its first button takes the choice over.</summary>
public sealed class UIShareUserSelectPopupBase : UIPopupBase
{
    [Required]
    private UIScrollListView _itemList = null!;

    /// <summary>The room spoken in last, unless the opener names another.</summary>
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
