using System.Globalization;
using DataCenter;
using BookRow = DataCenter.WeekAttendanceBook.DataNode;

namespace Verdanth;

/// <summary>
/// The weekly attendance book, which gets a stamp and gives a reward on each day that the player comes into the game. The server sets the
/// stamp when it is first asked on a day. This class decides whether the book can be opened, and when it opens by itself.
/// </summary>
public sealed class AttendanceManager : VanillaSingleton<AttendanceManager>
{
    /// <summary>Stands for no day, where a day's template id is expected.</summary>
    public const int NoDay = -1;

    // How long the city celebrates the temple's new level.
    private const double CelebrationSeconds = 8;

    private readonly Lifetime _life = new();
    private double _celebratesUntil;
    private WeekAttendanceLatentPopupData? _waiting;

    /// <summary>The template id of the last stamped day, as the server has told it; `NoDay` before that.</summary>
    public int LastRewardTId { get; private set; } = NoDay;

    /// <summary>Raised when the server has replied to a check-in for today.</summary>
    public Signal OnWeekAttendanceCheck { get; } = new();

    /// <summary>When the attendance book closes for good; null until the server has replied to a check-in.</summary>
    public DateTime? ExpireDate { get; private set; }

    /// <summary>Whether the city has just grown. The book doesn't open by itself until the player has seen that.</summary>
    public bool IsCityCelebrating =>
        GameClock.RealTime < _celebratesUntil || CameraManager.Instance.CameraLocked || VillageManager.Instance.PrepareEffectRender;

    public static BookRow Book => DataContext.Tables.WeekAttendanceBook.DataNode;

    private static string KeyWeekAttendanceLastCheckDate => OrvekPlayerPrefsKey.OfCharacter("WeekAttendanceLastCheckDate");
    private static string KeyWeekAttendanceLastReward => OrvekPlayerPrefsKey.OfCharacter("WeekAttendanceLastReward");
    private static string KeyLastAttendanceBookOpenTime => OrvekPlayerPrefsKey.OfCharacter("LastAttendanceBookOpenTime");

    // The template id of the last stamped day that the server has told this device, even if the book has not shown the stamp yet.
    private static int SavedRewardTId => OrvekPlayerPrefs.GetIntUnique(KeyWeekAttendanceLastReward, NoDay);
    private static ContentsManager Contents => ContentsManager.Instance;

    /// <summary>
    /// True when the temple's level is high enough for the book, and the book is open or the server has not told yet until when.
    /// </summary>
    public bool IsOffered =>
        MyCharacterContextManager.Instance.MyCityData?.TempleLevel >= Book.TempleLevel && (ExpireDate is null || IsOpen());

    public bool HasExpired() => TimeUtil.Now >= ExpireDate;

    /// <summary>Whether the player can open the book. On its last day, it is closed once the player has looked at it.</summary>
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

    /// <summary>Checks in for today, which gives the day's stamp. With `useCache`, does so only once a day.</summary>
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
        // Ignores an earlier day, since the message with today's stamp may have come before this reply.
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

    /// <summary>Opens the book at the player's wish. If the book was waiting to open by itself, the new stamps are shown now.</summary>
    public void OpenBook()
    {
        if (HasExpired())
            return;
        var book = _waiting is { IsOver: false } ? _waiting : new WeekAttendanceLatentPopupData();
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(book.GetPopupId(), book.Initialize);
    }

    /// <summary>Remembers that the player has looked at the book today. Called when its window closes.</summary>
    public void OnBookClosed()
    {
        SaveNow(KeyLastAttendanceBookOpenTime);
        UpdateOpenState();
    }

    /// <summary>Returns the number of the day with this template id, from 1; 0 when there is none.</summary>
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
