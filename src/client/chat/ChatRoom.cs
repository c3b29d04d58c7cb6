using System.Globalization;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One conversation: its newest lines, how far the player has read, and when the next line may go.</summary>
public sealed class ChatRoom
{
    public const int ChatItemsLimit = 200;

    // Each saving rewrites the preference file, and a busy room moves its mark in every frame.
    private const double SecondsBetweenSavings = 1;

    private readonly List<ChatDataBase> _chatDatas = [];
    private double _delayEnd;
    private bool _isSaving;

    internal ChatRoom(EChatCategory category, ChatUserInfo? listener)
    {
        ChatCategory = category;
        Listener = listener;
        Id = GetRoomId(listener);
        LastReadSeqId = OrvekPlayerPrefs.GetLongUnique(ReadMarkKey);
    }

    public string Id { get; }
    public EChatCategory ChatCategory { get; }

    /// <summary>The other player of a personal room, as of the last line.</summary>
    public ChatUserInfo? Listener { get; internal set; }
    public long LastReadSeqId { get; private set; }

    /// <summary>In the order of their arrival.</summary>
    public IReadOnlyList<ChatDataBase> ChatDatas => _chatDatas;
    public ChatDataBase? LatestChatData => _chatDatas.Count > 0 ? _chatDatas[^1] : null;
    public DateTime LatestMessageTime => LatestChatData?.DateTime ?? default;

    /// <summary>A player's name or the category's; never markup.</summary>
    public string ChatRoomName => Listener?.name ?? StringTable.GetChatTypeNameString(ChatCategory.ToString()) ?? "";

    /// <summary>Seconds left of the cooldown.</summary>
    public double NextDelay => Math.Max(0, _delayEnd - GameClock.RealTime);
    public bool IsUnderDelay => NextDelay > 0;

    private string ReadMarkKey => $"{ChatCategory}_{Id}";

    public static string GetRoomId(ChatUserInfo? listener) => listener?.characterId.ToString(CultureInfo.InvariantCulture) ?? "Default";

    public int GetReddotValue()
    {
        var unread = 0;
        foreach (var line in _chatDatas)
            if (line.Id > LastReadSeqId)
                unread++;
        return unread;
    }

    /// <summary>Marks every line as read.</summary>
    public void UpdateLastReadChatData()
    {
        if (GetReddotValue() == 0)
            return;
        LastReadSeqId = _chatDatas.Max(static line => line.Id);
        ReddotManager.Instance.Refresh(ReddotTagHelper.ChatReddotTag);
        if (!_isSaving)
            GameStarter.DisposablesOnGameExit.Run(SaveReadMark);
    }

    internal void StartDelay(double seconds) => _delayEnd = GameClock.RealTime + seconds;

    /// <summary>A line that the room holds already is dropped.</summary>
    internal void AddChatData(ChatDataBase line)
    {
        if (_chatDatas.Exists(held => held.Id == line.Id))
            return;
        if (_chatDatas.Count == ChatItemsLimit)
            _chatDatas.RemoveAt(0);
        _chatDatas.Add(line);
    }

    private async Task SaveReadMark(CancellationToken token)
    {
        _isSaving = true;
        long saved;
        do
        {
            saved = LastReadSeqId;
            OrvekPlayerPrefs.SetLongUnique(ReadMarkKey, saved);
            await Wait.RealSeconds(SecondsBetweenSavings, token);
        } while (saved != LastReadSeqId);
        _isSaving = false;
    }
}
