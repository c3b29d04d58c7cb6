using System.Globalization;
using DataCenter;

namespace Verdanth;

/// <summary>
/// One conversation: its newest lines, how far the player has read, and how long the player must wait until the next line.
/// </summary>
public sealed class ChatRoom
{
    public const int ChatItemsLimit = 200;

    // The least time between two savings of the read mark. The mark changes with every line, and each saving writes the whole preference
    // file.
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

    /// <summary>The other player of a personal room, as described by the room's last line; null for other rooms.</summary>
    public ChatUserInfo? Listener { get; internal set; }
    public long LastReadSeqId { get; private set; }

    /// <summary>
    /// The text that was left in the input field when the player went to another room or closed the chat window. It is saved on the device,
    /// since the game may log in again while the player writes.
    /// </summary>
    public string Unsent
    {
        get => OrvekPlayerPrefs.GetStringUnique(UnsentKey);
        set
        {
            if (value != Unsent)
                OrvekPlayerPrefs.SetStringUnique(UnsentKey, value);
        }
    }

    /// <summary>In the order in which the lines arrived.</summary>
    public IReadOnlyList<ChatDataBase> ChatDatas => _chatDatas;
    public ChatDataBase? LatestChatData => _chatDatas.Count > 0 ? _chatDatas[^1] : null;
    public DateTime LatestMessageTime => LatestChatData?.DateTime ?? default;

    /// <summary>The other player's name, or the name of the chat category. Show it as plain text, never as markup.</summary>
    public string ChatRoomName => Listener?.name ?? StringTable.GetChatTypeNameString(ChatCategory.ToString()) ?? "";

    /// <summary>Seconds until the player may send the next line to this room.</summary>
    public double NextDelay => Math.Max(0, _delayEnd - GameClock.RealTime);
    public bool IsUnderDelay => NextDelay > 0;

    private string ReadMarkKey => OrvekPlayerPrefsKey.OfCharacter($"{ChatCategory}_{Id}");
    private string UnsentKey => OrvekPlayerPrefsKey.OfCharacter($"{ChatCategory}_{Id}_Unsent");

    public static string GetRoomId(ChatUserInfo? listener) => listener?.characterId.ToString(CultureInfo.InvariantCulture) ?? "Default";

    /// <summary>
    /// Returns the number of unread lines, which are those after the last line read. If the room no longer holds that line, its oldest line
    /// counts as read, unless it is the only one.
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

    /// <summary>
    /// Saves how far the player has read. Also call this before dropping a room, since its last change may still wait to be saved.
    /// </summary>
    internal void SaveReadMark()
    {
        if (LastReadSeqId == _savedMark)
            return;
        _savedMark = LastReadSeqId;
        OrvekPlayerPrefs.SetLongUnique(ReadMarkKey, _savedMark);
    }

    internal void StartDelay(double seconds) => _delayEnd = GameClock.RealTime + seconds;

    /// <summary>Adds a line, unless the room has it already. A full room drops its oldest line.</summary>
    internal void AddChatData(ChatDataBase line)
    {
        if (_chatDatas.Exists(held => held.Id == line.Id))
            return;
        if (_chatDatas.Count == ChatItemsLimit)
            _chatDatas.RemoveAt(0);
        _chatDatas.Add(line);
    }
}
