namespace Realm;

/// <summary>Gives rewards for the minutes played each day, claimed in their order, and bonuses for the number of claims.</summary>
internal sealed class PlayTimeFeature : Feature
{
    // How often the played time is counted. A player who leaves loses at most this much.
    private static readonly TimeSpan CountInterval = TimeSpan.FromSeconds(30);

    // The longest time between two counts that was played. A short sleep of the machine counts, since the client counts it too. After a long
    // one the client logs in again, and is told the time.
    private static readonly TimeSpan LongestInterval = SessionRules.LongestBreak + CountInterval;

    private readonly Dictionary<Player, DateTime> _countedUntil = [];

    private DataCenter.DailyLoginTimeReward.Root Table => Realm.Tables.DailyLoginTimeReward;
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_DAILY_LOGIN_TIME_DATA>(
            (player, _) =>
                player.Send(new SC_DAILY_LOGIN_TIME_DATA { timeData = Count(player), rewardData = player.Part<PlayTime>().Claims })
        );
        On<CS_DAILY_LOGIN_TIME_DAILY_REWARD>((player, message) => player.Send(ClaimDaily(player, message.dailyRewardTId)));
        On<CS_DAILY_LOGIN_TIME_BONUS_REWARD>((player, message) => player.Send(ClaimBonus(player, message.bonusRewardTId)));
        Command(
            "PlayTime",
            (Player player, int minutes) =>
            {
                player.Part<PlayTime>().Milliseconds = Math.Max(0, minutes) * TimeSpan.MillisecondsPerMinute;
                Login(player);
            }
        );
        Realm.Every(CountInterval, CountAll);
    }

    public override void Create(Player player) => NewDay(player);

    public override void Grow(Player player) => NewDay(player);

    public override void NewDay(Player player)
    {
        // Counts the last seconds of the day for players who are online.
        if (Now - _countedUntil.GetValueOrDefault(player) <= LongestInterval)
            Count(player);
        MailReached(player);
        var level = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
        var time = player.Part<PlayTime>();
        time.Milliseconds = 0;
        time.Claims.lastRewardTId = 0;
        time.Claims.currentRewardGroupTId =
            Table.DailyRewardList.Where(row => row.StartLevel <= level).MaxBy(static row => row.StartLevel)?.TemplateId ?? 0;
        if (_countedUntil.ContainsKey(player))
            _countedUntil[player] = Now.Date;
        // Rewards that `MailReached` has just mailed count as claims, and so bring the player nearer to a bonus. The client doesn't know of
        // them, so it is sent the new number of claims.
        if (player.IsOnline)
            Realm.After(EventFeature.ClientsMidnight, () => Login(player));
    }

    private void MailReached(Player player)
    {
        var time = player.Part<PlayTime>();
        var rows = RowsOf(time.Claims);
        var reached = rows.Skip(1 + Array.FindIndex(rows, row => row.TemplateId == time.Claims.lastRewardTId))
            .TakeWhile(row => time.Milliseconds >= row.GoalTime * TimeSpan.MillisecondsPerMinute)
            .ToList();
        time.Claims.rewardCount += reached.Count;
        Realm.Wallet.MailUnclaimed(player, reached.SelectMany(static row => row.RewardList));
    }

    public override void Login(Player player) =>
        player.Send(new SC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN { timeData = Count(player), rewardData = player.Part<PlayTime>().Claims });

    private void CountAll()
    {
        foreach (var player in Realm.Players)
        {
            if (player.IsOnline)
                Count(player);
            else
                _countedUntil.Remove(player);
        }
    }

    private DailyLoginTime Count(Player player)
    {
        var now = Now;
        var time = player.Part<PlayTime>();
        var played = now - _countedUntil.GetValueOrDefault(player, now);
        if (played > LongestInterval)
            played = CountInterval;
        time.Milliseconds += (long)Math.Ceiling(played.TotalMilliseconds);
        _countedUntil[player] = now;
        return new DailyLoginTime { accumulatedTime = time.Milliseconds, lastUpdateTime = now };
    }

    private SC_DAILY_LOGIN_TIME_DAILY_REWARD ClaimDaily(Player player, int templateId)
    {
        var claims = player.Part<PlayTime>().Claims;
        var rows = RowsOf(claims);
        var result = CheckOrder([.. rows.Select(static row => row.TemplateId)], claims.lastRewardTId, templateId);
        if (result != EResultCS.Success)
            return new() { result = result };
        var time = Count(player);
        var reward = rows.First(row => row.TemplateId == templateId);
        if (time.accumulatedTime < reward.GoalTime * TimeSpan.MillisecondsPerMinute)
            return new() { result = EResultCS.FailedAccessTimeRewardNoTime };
        claims.lastRewardTId = templateId;
        claims.rewardCount++;
        return new() { timeData = time, rewards = Realm.Wallet.Reward(player, reward.RewardList) };
    }

    private SC_DAILY_LOGIN_TIME_BONUS_REWARD ClaimBonus(Player player, int templateId)
    {
        var claims = player.Part<PlayTime>().Claims;
        var result = CheckOrder([.. Table.BonusRewardList.Select(static row => row.TemplateId)], claims.lastBonusRewardTId, templateId);
        if (result != EResultCS.Success)
            return new() { result = result };
        var bonus = Table.BonusRewardList.First(row => row.TemplateId == templateId);
        if (claims.rewardCount < bonus.GoalCount)
            return new() { result = EResultCS.FailedAccessTimeRewardNoCount };
        claims.lastBonusRewardTId = templateId;
        return new() { reward = Realm.Wallet.Reward(player, [bonus.RewardNode])[0] };
    }

    private DataCenter.DailyLoginTimeReward.RewardGroupNode[] RowsOf(DailyLoginTimeReward claims) =>
        Table.GetDailyRewardNodeByIndex(claims.currentRewardGroupTId)?.RewardGroupList ?? [];

    private static EResultCS CheckOrder(List<int> ids, int lastClaimed, int wanted)
    {
        var next = ids.IndexOf(lastClaimed) + 1;
        var place = ids.IndexOf(wanted);
        if (place == next)
            return EResultCS.Success;
        return place >= 0 && place < next ? EResultCS.FailedAccessTimeRewardAlreadyRewarded : EResultCS.FailedAcceptRewardOrder;
    }
}
