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
    private const float SecondsBetweenSavings = 1;

    private readonly List<ChatDataBase> _chatDatas = [];
    private double _delayEnd;
    private long _savedMark;
    private bool _isSavingLater;

    internal ChatRoom(EChatCategory category, ChatUserInfo? listener)
    {
        ChatCategory = category;
        Listener = listener;
        Id = GetRoomId(listener);
        LastReadSeqId = _savedMark = OrvekPlayerPrefs.GetLongUnique(ReadMarkKey);
    }

    public string Id { get; }
    public EChatCategory ChatCategory { get; }

    /// <summary>The other player of a personal room, as of the last line.</summary>
    public ChatUserInfo? Listener { get; internal set; }
    public long LastReadSeqId { get; private set; }

    /// <summary>What stood in the field when the chat's window closed over this room, whoever closed it.</summary>
    public string Unsent { get; set; } = "";

    /// <summary>In the order of their arrival.</summary>
    public IReadOnlyList<ChatDataBase> ChatDatas => _chatDatas;
    public ChatDataBase? LatestChatData => _chatDatas.Count > 0 ? _chatDatas[^1] : null;
    public DateTime LatestMessageTime => LatestChatData?.DateTime ?? default;

    /// <summary>A player's name or the category's; never markup.</summary>
    public string ChatRoomName => Listener?.name ?? StringTable.GetChatTypeNameString(ChatCategory.ToString()) ?? "";

    /// <summary>Seconds left of the cooldown.</summary>
    public double NextDelay => Math.Max(0, _delayEnd - GameClock.RealTime);
    public bool IsUnderDelay => NextDelay > 0;

    private string ReadMarkKey => OrvekPlayerPrefsKey.OfCharacter($"{ChatCategory}_{Id}");

    public static string GetRoomId(ChatUserInfo? listener) => listener?.characterId.ToString(CultureInfo.InvariantCulture) ?? "Default";

    /// <summary>
    /// The lines after the last one that was read. Where the room does not hold that one, its oldest line counts as read; but somebody's
    /// very first line is news.
    /// </summary>
    public int GetReddotValue()
    {
        var lastRead = _chatDatas.FindIndex(line => line.Id == LastReadSeqId);
        if (lastRead < 0 && _chatDatas.Count == 1)
            return 1;
        return Math.Max(0, _chatDatas.Count - 1 - Math.Max(0, lastRead));
    }

    /// <summary>Marks every line as read.</summary>
    public void UpdateLastReadChatData()
    {
        if (LatestChatData is not { } newest || newest.Id == LastReadSeqId)
            return;
        LastReadSeqId = newest.Id;
        ReddotManager.Instance.Refresh(ReddotTagHelper.ChatReddotTag);
        if (_isSavingLater)
            return;
        SaveReadMark();
        _isSavingLater = true;
        Util.DelayedCall(
            () =>
            {
                _isSavingLater = false;
                SaveReadMark();
            },
            SecondsBetweenSavings
        );
    }

    /// <summary>For whoever lets go of the room too: its newest mark may still wait to be saved.</summary>
    internal void SaveReadMark()
    {
        if (LastReadSeqId == _savedMark)
            return;
        _savedMark = LastReadSeqId;
        OrvekPlayerPrefs.SetLongUnique(ReadMarkKey, _savedMark);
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
}
