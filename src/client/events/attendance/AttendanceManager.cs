using System.Globalization;
using DataCenter;
using Engine;
using NetworkMessage;
using BookRow = DataCenter.WeekAttendanceBook.DataNode;

namespace Verdanth;

/// <summary>
/// The weekly attendance book. The server stamps it at each day's first check; this decides whether it is open, and when it comes up by
/// itself.
/// </summary>
public sealed class AttendanceManager : VanillaSingleton<AttendanceManager>
{
    /// <summary>In place of a day's template id.</summary>
    public const int NoDay = -1;

    // The temple's new level is celebrated for so long.
    private const double CelebrationSeconds = 8;

    private readonly Lifetime _life = new();
    private double _celebratesUntil;
    private WeekAttendanceLatentPopupData? _waiting;

    /// <summary>The last stamped day as the server has told it; `NoDay` before it has.</summary>
    public int LastRewardTId { get; private set; } = NoDay;

    /// <summary>The server has answered a check.</summary>
    public Signal OnWeekAttendanceCheck { get; } = new();

    /// <summary>Null until the server has answered a check.</summary>
    public DateTime? ExpireDate { get; private set; }

    /// <summary>The city has grown just now: the book waits until that has been seen.</summary>
    public bool IsCityCelebrating =>
        GameClock.RealTime < _celebratesUntil || CameraManager.Instance.CameraLocked || VillageManager.Instance.PrepareEffectRender;

    public static BookRow Book => DataContext.Tables.WeekAttendanceBook.DataNode;

    private static string KeyWeekAttendanceLastCheckDate => OrvekPlayerPrefsKey.OfCharacter("WeekAttendanceLastCheckDate");
    private static string KeyWeekAttendanceLastReward => OrvekPlayerPrefsKey.OfCharacter("WeekAttendanceLastReward");
    private static string KeyLastAttendanceBookOpenTime => OrvekPlayerPrefsKey.OfCharacter("LastAttendanceBookOpenTime");

    /// <summary>The last day whose stamp this device has seen fall.</summary>
    private static int SavedRewardTId => OrvekPlayerPrefs.GetIntUnique(KeyWeekAttendanceLastReward, NoDay);
    private static ContentsManager Contents => ContentsManager.Instance;

    /// <summary>The temple is large enough for the book, and the server has not told that it is over.</summary>
    public bool IsOffered =>
        MyCharacterContextManager.Instance.MyCityData?.TempleLevel >= Book.TempleLevel && (ExpireDate is null || IsOpen());

    public bool HasExpired() => TimeUtil.Now >= ExpireDate;

    /// <summary>On the day of its expiry the book closes as soon as the player has looked at it.</summary>
    public bool IsOpen() =>
        ExpireDate is { } end && !HasExpired() && !(TimeUtil.IsSameDayOfYear(end) && IsToday(KeyLastAttendanceBookOpenTime));

    public bool IsFinished() => Book.GetRewardInfoNode(LastRewardTId) is { NextRewardTemplateId: null };

    public static bool HasCheckedAttendanceToday() => IsToday(KeyWeekAttendanceLastCheckDate);

    public override void Start()
    {
        base.Start();
        Contents.OnContentsUnlocked.AddListener(OnContentsUnlocked).EndWith(_life);
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(_life, OnTempleLevelUp);
        TimeUtil.OnDayHasPassed.Subscribe(_life, _ => UpdateOpenState());
    }

    public override void Restart()
    {
        _life.Clear();
        base.Restart();
    }

    public void EndLogin()
    {
        if (IsOffered)
            RequestForWeeklyAttendanceCheck(useCache: false).Forget();
        else
            Contents.LockContents(EContentsType.WeekAttendanceBook);
    }

    /// <summary>With the cache, a day that is checked already is not asked for again.</summary>
    public async Task RequestForWeeklyAttendanceCheck(bool useCache)
    {
        if (HasExpired() || (useCache && ExpireDate is not null && HasCheckedAttendanceToday()))
            return;
        if (
            await NetworkManager.Instance.Send<SC_WEEK_ATTENDANCE_BOOK_CHECK>(new CS_WEEK_ATTENDANCE_BOOK_CHECK())
            is not { result: EResultCS.Success } reply
        )
            return;
        ExpireDate = reply.openDate.AddDays(Book.Period);
        // The day's reward may be pushed before this answer is looked at.
        if (OrderOf(reply.lastRewardTId) > OrderOf(LastRewardTId))
            LastRewardTId = reply.lastRewardTId;
        SaveNow(KeyWeekAttendanceLastCheckDate);
        OnWeekAttendanceCheck.Raise();
        UpdateOpenState();
        if (IsOpen())
            _life.Run(LockAtExpiry);
    }

    public void OnSC_WEEK_ATTENDANCE_BOOK_REWARD(SC_WEEK_ATTENDANCE_BOOK_REWARD message)
    {
        if (Book.GetRewardInfoNode(message.rewardTId) is null)
        {
            Log.Warning($"The attendance book has no day {message.rewardTId}");
            return;
        }
        LastRewardTId = message.rewardTId;
        if (UIManager.Instance.GetOpenedUI<UIWeekAttendanceBookPopupBase>() is { } open)
            open.OnWeekAttendanceReward(message.rewardTId, SavedRewardTId);
        else
            Queue().SetReward(message.rewardTId, SavedRewardTId);
        OrvekPlayerPrefs.SetIntUnique(KeyWeekAttendanceLastReward, message.rewardTId);
        UpdateOpenState();
    }

    /// <summary>The player has asked for the book: it comes at once, with the stamps of the one that waits.</summary>
    public void OpenBook()
    {
        if (HasExpired())
            return;
        var book = _waiting is { IsOver: false } ? _waiting : new WeekAttendanceLatentPopupData();
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(book.GetPopupId(), book.Initialize);
    }

    /// <summary>The player has closed the book's window.</summary>
    public void OnBookClosed()
    {
        SaveNow(KeyLastAttendanceBookOpenTime);
        UpdateOpenState();
    }

    /// <summary>The number of the day with that template id; 0 for none.</summary>
    public static int OrderOf(int rewardTId) => Book.GetRewardInfoNode(rewardTId)?.Order ?? 0;

    private static void SaveNow(string key) => OrvekPlayerPrefs.SetStringUnique(key, TimeUtil.Now.ToString(CultureInfo.InvariantCulture));

    private static bool IsToday(string key) =>
        DateTime.TryParse(OrvekPlayerPrefs.GetStringUnique(key), CultureInfo.InvariantCulture, out var saved)
        && TimeUtil.IsSameDayOfYear(saved);

    private void OnTempleLevelUp(int levelBefore)
    {
        _celebratesUntil = GameClock.RealTime + CelebrationSeconds;
        if (levelBefore < Book.TempleLevel)
            Contents.UnlockContent(EContentsType.WeekAttendanceBook);
    }

    private void OnContentsUnlocked(EContentsType type)
    {
        if (type == EContentsType.WeekAttendanceBook && UIManager.Instance.GetOpenedUI<UIWeekAttendanceBookPopupBase>() is null)
            Queue();
    }

    private WeekAttendanceLatentPopupData Queue()
    {
        if (_waiting is { IsOver: false })
            return _waiting;
        _waiting = new WeekAttendanceLatentPopupData();
        LatentPopupOpenManager.Instance.RegisterLatentPopup(LatentPopupOpenManager.ELatentPopupPriority.WeekAttendance, _waiting);
        return _waiting;
    }

    private async Task LockAtExpiry(CancellationToken token)
    {
        await Wait.Until(HasExpired, token);
        UpdateOpenState();
    }

    private void UpdateOpenState()
    {
        if (ExpireDate is not null && !IsOpen())
            Contents.LockContents(EContentsType.WeekAttendanceBook);
        ReddotManager.Instance.Refresh(ReddotTagHelper.HudWeekAttendanceBookReddotTag);
    }
}
