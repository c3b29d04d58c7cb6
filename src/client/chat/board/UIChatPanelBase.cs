namespace Verdanth;

/// <summary>
/// The chat board: the lines of one room, with the date above each day. It scrolls along with new lines unless the player has scrolled up.
/// All lines shown here count as read.
/// </summary>
public sealed class UIChatPanelBase : UIWidget
{
    // The list scrolls along with new lines while the player is near its end, which means within this part of the list's length.
    private const float NearBottom = 0.1f;

    [Required]
    private UIScrollListView ScrollRect;

    private readonly List<ChatDataBase> _chatDatas = [];
    private ChatRoom? _chatRoom;
    private ChatDataBase? _newestShown;

    public void SetData(ChatRoom room)
    {
        _chatRoom = room;
        ScrollRect.Initialize(
            index => _chatDatas[index],
            static _ => new OrvekScrollVHExtention<UIChatItem, ChatDataBase>(static (item, line) => item.SetData(line)),
            index => ChatResource.Instance.GetChatTemplate(_chatDatas[index].ChatBoardTemplateType)
        );
        ListRows(room);
        // Starts with the newest line, so that no rows are filled for the oldest ones first.
        ScrollRect.ResetItems(_chatDatas.Count, _chatDatas.Count - 1);
        ScrollToBottom();
    }

    public void ScrollToBottom() => ScrollRect.StartAt(_chatDatas.Count - 1, 1);

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _chatRoom = null;
    }

    protected override void OnFrame()
    {
        if (_chatRoom is not { } room || room.LatestChatData == _newestShown)
            return;
        var isFollowing = ScrollRect.Place.Y < NearBottom || _chatDatas.Count == 0 || ScrollRect.RowOf(_chatDatas.Count - 1) is not null;
        var held = ScrollRect.VisibleRows.FirstOrDefault(row => _chatDatas[row.Index] is not TimeSeparatorChatData);
        var heldLine = held is null ? null : _chatDatas[held.Index];
        ListRows(room);
        if (isFollowing || held is null)
        {
            ScrollRect.ResetItems(_chatDatas.Count, _chatDatas.Count - 1);
            ScrollToBottom();
        }
        else
            ScrollRect.ResetItems(_chatDatas.Count, Math.Max(0, _chatDatas.IndexOf(heldLine!)), held);
    }

    private void ListRows(ChatRoom room)
    {
        _chatDatas.Clear();
        foreach (var line in room.ChatDatas)
        {
            if (_chatDatas.Count == 0 || !TimeUtil.IsSameDayOfYear(_chatDatas[^1].DateTime.ToLocalTime(), line.DateTime.ToLocalTime()))
                _chatDatas.Add(new TimeSeparatorChatData(line.DateTime));
            _chatDatas.Add(line);
        }
        _newestShown = room.LatestChatData;
        room.UpdateLastReadChatData();
    }
}
