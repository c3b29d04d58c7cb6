using Engine;

namespace Verdanth;

/// <summary>The lines of one room under their days. It follows the newest unless the reader has scrolled up; what it shows is read.</summary>
public sealed class UIChatPanelBase : UIWidget
{
    // The share of the list, from its end, within which the reader counts as following.
    private const float NearBottom = 0.1f;

    [Required]
    private UIScrollListView ScrollRect = null!;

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
        // The oldest lines would be filled for nothing on the way to the newest.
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
            if (_chatDatas.Count == 0 || _chatDatas[^1].DateTime.Date != line.DateTime.Date)
                _chatDatas.Add(new TimeSeparatorChatData(line.DateTime));
            _chatDatas.Add(line);
        }
        _newestShown = room.LatestChatData;
        room.UpdateLastReadChatData();
    }
}
