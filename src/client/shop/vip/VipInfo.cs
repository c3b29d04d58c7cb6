using System.Globalization;
using DataCenter;
using VipRow = DataCenter.Vip.DataNode;

namespace Verdanth;

/// <summary>
/// The player's VIP points, the level that follows from them, and today's claims. Reach it as `MyCharacterContextManager.Vip`.
/// </summary>
public sealed class VipInfo
{
    private static string BalloonDateKey => OrvekPlayerPrefsKey.OfCharacter("ShowVipBallonDate");

    private readonly Dictionary<int, int> _purchaseCounts = [];
    private DateTime _lastVipDailyReward;
    private DateTime _lastVipPointDailyReward;
    private bool _isBalloonRead;

    // The level that the VIP window shows. The badges on its arrows tell whether something waits at lower or higher levels.
    private int _selectVipLv;

    public long VipPoint { get; private set; }
    public int VipLevel { get; private set; }

    /// <summary>The number of days on which the player has taken the daily points.</summary>
    public long AttendCount { get; private set; }

    /// <summary>True when the latest gain of points has brought a new level.</summary>
    public bool VipLevelUp { get; private set; }

    /// <summary>
    /// Whether the balloon that opens the VIP store is shown over the shop building. It is shown each day until the player opens the store.
    /// </summary>
    public bool ShowVipBalloon { get; private set; }

    public Signal OnVipPointChanged { get; } = new();

    /// <summary>Raised with the new level when the player gains one during the game.</summary>
    public Signal<int> VipLevelEvent { get; } = new();
    public Signal OnShowVipBalloonChanged { get; } = new();

    public bool IsMaxVip => VipLevel + 1 >= Levels.Count;
    public float VipProgressRatio => IsMaxVip ? 1 : (float)VipPoint / RequirePoint;

    public string VipProgressGauge =>
        IsMaxVip
            ? StringUtil.FormatUI("VipMaxLevel")
            : StringUtil.FormatUI("VipGauge", VipPoint.ToThousandSeperated(), RequirePoint.ToThousandSeperated());

    /// <summary>The total of points at which the player reaches the next level.</summary>
    public long RequirePoint => GetCurVipData()?.RequirePoint ?? 0;

    public bool ExistDailyReward => PackageRules.NextGift(_lastVipDailyReward) <= TimeUtil.Now;
    public bool ExistPointReward => PackageRules.NextGift(_lastVipPointDailyReward) <= TimeUtil.Now;
    public bool ExistLeftReward => Levels.Any(row => row.Level < _selectVipLv && WaitsAt(row.Level));
    public bool ExistRightReward => Levels.Any(row => row.Level > _selectVipLv && WaitsAt(row.Level));
    public bool ExistVipPackageReddot => PackageManager.Instance.Vip.HasShowVipPackageReddot(_selectVipLv);
    public bool ExistAllVipReddot => ExistVipPackageReddot || ExistLeftReward || ExistRightReward;

    public static IReadOnlyList<VipRow> Levels => DataContext.Tables.Vip.DataList;

    public static long GetMaxRequireVipPoint() => Levels.LastOrDefault()?.RequirePoint ?? 0;

    public VipRow? GetCurVipData() => Levels.ElementAtOrDefault(VipLevel);

    /// <summary>True when the player's level gives a second builder for good.</summary>
    public bool ExistBuildLineStat() =>
        Levels.Any(row => row.Level <= VipLevel && row.StatDataList.Any(static stat => stat.StatId == "BuildLine"));

    public void UpdateVipData(SC_VIP_DATA message)
    {
        _lastVipDailyReward = message.lastVipDailyReward;
        _lastVipPointDailyReward = message.lastVipPointDailyReward;
        AttendCount = message.attendanceCount;
        UpdateVipPoint(message.accumulatedVipPoint, mayLevelUp: false);
        ReadBalloon();
    }

    /// <summary>
    /// Takes over the daily points, which the server paid at `repliedAt`. The window calls this only after its chest has opened. Midnight
    /// may have passed by then, and the player may have gained other points, which are kept.
    /// </summary>
    public void UpdateVipData(SC_VIP_POINT_DAILY_REWARD message, DateTime repliedAt)
    {
        _lastVipPointDailyReward = repliedAt;
        AttendCount = message.attendanceCount;
        UpdateVipPoint(Math.Max(VipPoint, message.accumulatedVipPoint), mayLevelUp: true);
    }

    public void UpdateDailyReward()
    {
        _lastVipDailyReward = TimeUtil.Now;
        RefreshReddot();
    }

    /// <summary>Takes over the new total after VIP medals were used. A refused use changes nothing.</summary>
    public void UpdatePointByItem(EResultCS result, long accumulatedVipPoint)
    {
        if (result == EResultCS.Success)
            UpdateVipPoint(accumulatedVipPoint, mayLevelUp: true);
    }

    public void UpdateVipIdx(int level)
    {
        _selectVipLv = level;
        RefreshReddot();
    }

    /// <summary>How many of these goods of the VIP store were bought this week.</summary>
    public int GetPurchaseCount(int templateId) => _purchaseCounts.GetValueOrDefault(templateId);

    public void AddPurchaseCount(int templateId, int amount) => _purchaseCounts[templateId] = GetPurchaseCount(templateId) + amount;

    public void UpdatePurchaseDataList(IEnumerable<VipGoodsPurchaseData> records)
    {
        _purchaseCounts.Clear();
        foreach (var record in records)
            AddPurchaseCount(record.templateId, record.purchaseAmount);
    }

    /// <summary>Shows or hides the balloon. Once hidden, it stays hidden for the rest of the day, also after a restart.</summary>
    public void SetShowVipBalloon(bool isShown)
    {
        ShowVipBalloon = isShown;
        if (!isShown)
            OrvekPlayerPrefs.SetStringUnique(BalloonDateKey, TimeUtil.Now.ToString(CultureInfo.InvariantCulture));
        OnShowVipBalloonChanged.Raise();
    }

    private void ReadBalloon()
    {
        if (_isBalloonRead)
            return;
        _isBalloonRead = true;
        var hasBeenOpened = DateTime.TryParse(
            OrvekPlayerPrefs.GetStringUnique(BalloonDateKey),
            CultureInfo.InvariantCulture,
            out var opened
        );
        ShowVipBalloon = !hasBeenOpened || opened.Date < TimeUtil.Now.Date;
    }

    private bool WaitsAt(int level) =>
        level == VipLevel && (ExistDailyReward || ExistPointReward) || PackageManager.Instance.Vip.HasShowVipPackageReddot(level);

    // Takes over the points, and the level that they give. A new level has its own daily box, even if the old level's was opened today.
    private void UpdateVipPoint(long vipPoint, bool mayLevelUp)
    {
        var level = PackageRules.VipLevelAt(DataContext.Tables, vipPoint)?.Level ?? 0;
        VipLevelUp = mayLevelUp && level > VipLevel;
        (VipLevel, VipPoint) = (level, vipPoint);
        if (VipLevelUp)
        {
            _lastVipDailyReward = default;
            VipLevelEvent.Raise(level);
        }
        OnVipPointChanged.Raise();
        RefreshReddot();
    }

    private static void RefreshReddot() => ReddotManager.Instance.Refresh(ReddotTagHelper.PackageVipReddotTag);
}
