using DataCenter;

namespace Verdanth;

/// <summary>
/// The player's normal and rare gifts. Those that can be opened come first, then the expired, then the opened; within each group the latest
/// comes first.
/// </summary>
public sealed class AllianceGiftLists
{
    /// <summary>In the order in which the lists show the gifts.</summary>
    public enum GiftState
    {
        Receiveable,
        Expired,
        Received,
    }

    private const float TickSeconds = 0.5f;

    // Each kind of gift gets a toast at most once in this time, since allies who clear many nests bring the same gift again and again.
    private static readonly TimeSpan RepeatedToastPause = TimeSpan.FromMinutes(10);

    private readonly List<AllianceGiftList> _gifts = [];
    private readonly Dictionary<int, DateTime> _lastToastTimes = [];
    private IDisposable? _timer;

    /// <summary>Raised when gifts have come, expired or been removed.</summary>
    public Signal OnUpdate_GiftList { get; } = new();

    /// <summary>Raised with the gifts that were opened: all of a type at once, or a single one.</summary>
    public Signal<(List<AllianceGiftList> Gifts, bool IsByType)> OnReceive_GiftList { get; } = new();
    public Signal OnUpdate_GiftExp { get; } = new();

    public long AccumulatedExp { get; private set; }

    public int Level => AllianceManager.Instance.Info.Data?.presentLevel ?? 1;

    /// <summary>
    /// The experience gained within the current gift level, and how much the level needs. Both are equal after the last level.
    /// </summary>
    public (long Exp, long MaxExp) Experience
    {
        get
        {
            var (left, most) = (AccumulatedExp, 0L);
            foreach (var row in DataContext.Tables.AllianceGiftLevel.DataList.Where(static row => row.RequiredExp > 0))
            {
                most = row.RequiredExp;
                if (left < most)
                    return (left, most);
                left -= most;
            }
            return (most, most);
        }
    }

    public static void RequestExp() => NetworkManager.Instance.SendToServer(new CS_ALLIANCE_GIFT_GET_EXP());

    public List<AllianceGiftList> Gifts(EAllianceGiftType type) => _gifts.FindAll(gift => gift.Type == type);

    public int ReceiveableGiftCount(EAllianceGiftType type) =>
        _gifts.Count(gift => gift.Type == type && gift.State == GiftState.Receiveable);

    /// <summary>Returns what a kind of gift can hold at the alliance's gift level.</summary>
    public DataCenter.AllianceGift.RandomRewardNode? GetRandomRewardNode(int templateId) =>
        DataContext
            .Tables.AllianceGift.GetDataNodeByIndex(templateId)
            ?.RandomRewardList.FirstOrDefault(one => one.LevelMin <= Level && Level <= one.LevelMax);

    public void ResetTimer()
    {
        _timer?.Dispose();
        _timer = null;
    }

    /// <summary>
    /// Adds gifts from the server, and shows a toast unless `init` is true. Gifts without a row in the table are left out.
    /// </summary>
    public void OnSC_ALLIANCE_GIFT_SYNC_DATA(List<AllianceGiftData> giftDatas, bool init)
    {
        var table = DataContext.Tables.AllianceGift;
        if (
            !init
            && giftDatas is [var first, ..]
            && Find(first.id) is null
            && table.GetDataNodeByIndex(first.stuffTemplateId) is { } announced
            && TimeUtil.Now - _lastToastTimes.GetValueOrDefault(first.stuffTemplateId) > RepeatedToastPause
        )
        {
            _lastToastTimes[first.stuffTemplateId] = TimeUtil.Now;
            UIToastManager.Instance.ShowToastFormat("SuccessGetAllianceGift", announced.ItemName_Id);
        }
        foreach (var data in giftDatas.OrderBy(static data => data.createTime))
            if (table.GetDataNodeByIndex(data.stuffTemplateId) is { } row)
                AddGift(new AllianceGiftList(data, row));
        if (_gifts.Count > 0)
            _timer ??= Util.PeriodicCall(Tick, TickSeconds);
        OnChanged();
    }

    public void OnSC_ALLIANCE_GIFT_GET_EXP(SC_ALLIANCE_GIFT_GET_EXP message)
    {
        AccumulatedExp = message.exp;
        OnUpdate_GiftExp.Raise();
    }

    public void OnSC_ALLIANCE_GIFT_RECEIVE_BY_ID(SC_ALLIANCE_GIFT_RECEIVE_BY_ID message)
    {
        if (message.result == EResultCS.Success)
            ReceiveGift([message.data], isByType: false);
    }

    public void OnSC_ALLIANCE_GIFT_RECEIVE_BY_TYPE(SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE message)
    {
        if (message.result == EResultCS.Success)
            ReceiveGift(message.datas, isByType: true);
    }

    public void OnSC_ALLIANCE_GIFT_DELETE_BY_TYPE(SC_ALLIANCE_GIFT_DELETE_BY_TYPE message)
    {
        if (message.result != EResultCS.Success)
            return;
        _gifts.RemoveAll(gift => gift.Type == message.type && message.ids.Contains(gift.ObjectId));
        OnChanged();
    }

    private AllianceGiftList? Find(long id) => _gifts.Find(gift => gift.ObjectId == id);

    private void AddGift(AllianceGiftList gift)
    {
        _gifts.RemoveAll(other => other.ObjectId == gift.ObjectId);
        gift.Group = gift.State;
        _gifts.Insert(_gifts.Count(other => other.Group < gift.Group), gift);
    }

    private void ReceiveGift(List<AllianceGiftData> datas, bool isByType)
    {
        List<AllianceGiftList> opened = [];
        foreach (var data in datas)
        {
            if (Find(data.id) is not { } gift)
                continue;
            gift.Data = data;
            AddGift(gift);
            opened.Add(gift);
        }
        if (opened.Count == 0)
            return;
        OnReceive_GiftList.Raise((opened, isByType));
        AllianceManager.RefreshReddots();
        RequestExp();
    }

    private void Tick()
    {
        var deleted = _gifts.RemoveAll(static gift => gift.DeletedTime < TimeUtil.Now);
        if (deleted == 0 && _gifts.TrueForAll(static gift => gift.Group == gift.State))
            return;
        foreach (var expired in _gifts.FindAll(static gift => gift.Group != gift.State).OrderBy(static gift => gift.ExpireTime))
            AddGift(expired);
        OnChanged();
    }

    private void OnChanged()
    {
        OnUpdate_GiftList.Raise();
        AllianceManager.RefreshReddots();
    }
}
