using DataCenter;
using R3;
using DailyRewardRow = DataCenter.DailyLoginTimeReward.DailyRewardNode;

namespace Verdanth;

/// <summary>
/// The rewards for today's minutes in the game, and bonuses for having claimed many of them. The server tells the time played at the login;
/// from then on it is counted by the server's clock.
/// </summary>
public sealed class AccessTimeReward
{
    public enum State
    {
        None,

        /// <summary>The minutes count towards a daily reward.</summary>
        Progress,

        /// <summary>A daily reward or a bonus can be claimed.</summary>
        Complete,
    }

    private readonly Lifetime _disposables = new();
    private readonly Lifetime _minuteTimer = new();
    private DailyLoginTimeReward _progress = new();

    /// <summary>
    /// The present time minus the time played today. It stays the same while the player is in the game, since both then grow alike.
    /// </summary>
    public DateTime AccessStart { get; private set; }
    public RewardLadder Daily { get; private set; } = new([]);
    public RewardLadder Bonus { get; private set; } = new([]);
    public ReactiveProperty<State> StateReactive { get; } = new();

    /// <summary>Raised after each whole minute, each claim and each midnight.</summary>
    public Signal OnChanged { get; } = new();

    /// <summary>Raised when a daily reward was claimed, before `OnChanged`.</summary>
    public Signal<AccessTimeRewardData> OnDailyRewardReceived { get; } = new();

    /// <summary>Raised when a bonus was claimed, before `OnChanged`.</summary>
    public Signal<AccessTimeRewardData> OnBonusRewardReceived { get; } = new();

    /// <summary>The number of daily rewards that the player has claimed on all days together.</summary>
    public int DailyRewardCount => _progress.rewardCount;

    private TimeSpan DailyAccumulatedTime => TimeUtil.Now - AccessStart;
    private static DataCenter.DailyLoginTimeReward.Root Table => DataContext.Tables.DailyLoginTimeReward;

    /// <summary>Returns the moment at which the next daily reward can be claimed.</summary>
    public DateTime GetTimeRemainingToComplete() => AccessStart.AddMinutes(Daily.Target?.GoalValue ?? 0);

    public void OnSC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN(SC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN message)
    {
        _disposables.Clear();
        _disposables.OnEnd(_minuteTimer.Clear);
        GameStarter.DisposablesOnGameExit.OnEnd(_disposables.Clear);
        TimeUtil.OnDayHasPassed.Subscribe(_disposables, OnDayPassed);
        // The message comes again at midnight. The bonuses must stay the same objects then, since an open window may show them.
        if (Bonus.Steps.Count == 0)
            Bonus = new RewardLadder(
                Table.BonusRewardList.Select(static row => new AccessTimeRewardData(row.TemplateId, row.GoalCount, [row.RewardNode]))
            );
        UpdateServerData(message.timeData, message.rewardData);
    }

    /// <summary>Requests the present state, and opens the window once the server has replied.</summary>
    public async Task OpenPopup()
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIAccessTimeRewardPopup",
            static () => NetworkManager.Instance.Send<SC_DAILY_LOGIN_TIME_DATA>(new CS_DAILY_LOGIN_TIME_DATA())
        );
        if (reply?.result != EResultCS.Success)
            return;
        UpdateServerData(reply.timeData, reply.rewardData);
        _ = UIManager.Instance.OpenPopupAsync("UIAccessTimeRewardPopup");
    }

    public async Task CS_ACCESS_TIME_DAILY_REWARD(AccessTimeRewardData item)
    {
        var request = new CS_DAILY_LOGIN_TIME_DAILY_REWARD { dailyRewardTId = item.TemplateId };
        if (await NetworkManager.Instance.Send<SC_DAILY_LOGIN_TIME_DAILY_REWARD>(request) is not { result: EResultCS.Success } reply)
            return;
        _progress.rewardCount++;
        _progress.lastRewardTId = item.TemplateId;
        SetTime(reply.timeData);
        UpdateStates();
        OnDailyRewardReceived.Raise(item);
        OnChanged.Raise();
    }

    public async Task CS_ACCESS_TIME_BONUS_REWARD(AccessTimeRewardData item)
    {
        var request = new CS_DAILY_LOGIN_TIME_BONUS_REWARD { bonusRewardTId = item.TemplateId };
        if (await NetworkManager.Instance.Send<SC_DAILY_LOGIN_TIME_BONUS_REWARD>(request) is not { result: EResultCS.Success })
            return;
        _progress.lastBonusRewardTId = item.TemplateId;
        UpdateStates();
        OnBonusRewardReceived.Raise(item);
        OnChanged.Raise();
    }

    private void UpdateServerData(DailyLoginTime time, DailyLoginTimeReward progress)
    {
        if (progress.currentRewardGroupTId != _progress.currentRewardGroupTId)
            SetGroup(Table.GetDailyRewardNodeByIndex(progress.currentRewardGroupTId));
        _progress = progress;
        SetTime(time);
        UpdateStates();
        OnChanged.Raise();
    }

    // Begins a new day. When no group of rewards fits the temple's level, yesterday's group stays.
    private void OnDayPassed(DateTime resetTime)
    {
        var level = MyCharacterContextManager.Instance.MyCityData?.TempleLevel ?? 0;
        if (Table.DailyRewardList.Where(row => row.StartLevel <= level).MaxBy(static row => row.StartLevel) is { } group)
        {
            _progress.currentRewardGroupTId = group.TemplateId;
            SetGroup(group);
        }
        _progress.lastRewardTId = 0;
        SetTime(new DailyLoginTime { lastUpdateTime = TimeUtil.Now });
        UpdateStates();
        OnChanged.Raise();
    }

    private void SetGroup(DailyRewardRow? group) =>
        Daily = new RewardLadder(
            group?.RewardGroupList.Select(static row => new AccessTimeRewardData(row.TemplateId, row.GoalTime, row.RewardList)) ?? []
        );

    private void SetTime(DailyLoginTime time)
    {
        var accumulated = Math.Clamp(time.accumulatedTime, 0, TimeSpan.MillisecondsPerDay);
        AccessStart = new DateTime(Math.Max(0, time.lastUpdateTime.Ticks - accumulated * TimeSpan.TicksPerMillisecond), DateTimeKind.Utc);
        _minuteTimer.Clear();
        _minuteTimer.Run(CountMinutes);
    }

    private async Task CountMinutes(CancellationToken token)
    {
        while (DailyAccumulatedTime.TotalMinutes < (Daily.Steps.LastOrDefault()?.GoalValue ?? 0))
        {
            await Wait.RealSeconds(60 - DailyAccumulatedTime.TotalSeconds % 60, token);
            UpdateStates();
            OnChanged.Raise();
        }
    }

    private void UpdateStates()
    {
        Daily.Update(_progress.lastRewardTId, (int)DailyAccumulatedTime.TotalMinutes);
        Bonus.Update(_progress.lastBonusRewardTId, _progress.rewardCount);
        if (Daily.Target?.State == EQuestState.Complete || Bonus.Target?.State == EQuestState.Complete)
            StateReactive.Value = State.Complete;
        else
            StateReactive.Value = Daily.Target is null ? State.None : State.Progress;
    }
}
