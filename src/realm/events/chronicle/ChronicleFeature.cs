using DataCenter.Chronicle;

namespace Realm;

/// <summary>
/// The kingdom's chronicle. Its stages follow one another by the clock, and the first one began before the world did. Computer-played
/// neighbours reach the goals of the whole kingdom by themselves; the goals of players and alliances can be missed.
/// </summary>
internal sealed class ChronicleFeature : Feature
{
    private const int YoungHours = 60;
    private const int GrownHours = 228;

    // How long before the world's founding the chronicle began: longer with the options `Grown` and `IsTrueToLife`.
    private TimeSpan HeadStart => TimeSpan.FromHours(Realm.Options is { Grown: true, IsTrueToLife: true } ? GrownHours : YoungHours);
    private ChronicleGoals Goals => new(Realm);
    private DataNode Row => Realm.Tables.Chronicle.DataList[0];
    private DateTime Now => Realm.Now.UtcDateTime;

    // The number of the present stage, or one more than the last stage's when all are over.
    private int CurrentNumber => Row.ChronicleStageList.Count(stage => EndOf(stage) <= Now) + 1;

    protected override void Begin()
    {
        On<CS_ENTER_CHRONICLE>((player, _) => player.Send(Describe(player)));
        On<CS_ENTER_CHRONICLE_FOR_VIEW>((player, _) => player.Send(DescribeForView(player)));
        On<CS_CHRONICLE_RECEIVE_REWARD>((player, message) => player.Send(Claim(player, message.receiveStageNumber)));
    }

    public override void Create(Player player) => Return(player);

    public override void Return(Player player)
    {
        FindBeginning(player);
        ExchangeStages(player.Part<ChroniclePages>());
        foreach (var stage in Row.ChronicleStageList.Where(stage => EndOf(stage) > Now))
            Realm.After(EndOf(stage) - Now, () => TurnPage(player));
    }

    // With the options `Grown` and `IsTrueToLife`, a new player has already taken the rewards of the stages that are over.
    public override void Grow(Player player)
    {
        if (!Realm.Options.IsTrueToLife)
            return;
        EndStages(player);
        foreach (var stage in player.Part<ChroniclePages>().Ended.Values)
            (stage.isSuccess, stage.state) = (true, EChronicleStageState.Rewarded);
    }

    public override void Login(Player player)
    {
        EndStages(player);
        TellClaimable(player);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed is { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple) })
            TellClaimable(player);
        if (Row.GetChronicleStageNodeByIndex(CurrentNumber) is not { } stage || Goals.ShareOf(stage, deed) is not (> 0 and var share))
            return;
        var shares = player.Part<ChroniclePages>().Shares;
        shares[stage.StageNumber] = shares.GetValueOrDefault(stage.StageNumber) + share;
    }

    private DateTime EndOf(ChronicleStageNode stage) => Realm.Part<ChronicleBeginning>().Time.AddHours(HoursUpTo(stage.StageNumber));

    private int HoursUpTo(int number) => Row.ChronicleStageList.Where(one => one.StageNumber <= number).Sum(static one => one.PeriodHour);

    // Finds out when the chronicle began. Old worlds haven't saved that, so it follows from the last stage that has ended in them.
    private void FindBeginning(Player player)
    {
        var beginning = Realm.Part<ChronicleBeginning>();
        if (beginning.Time != default)
            return;
        var last = player.Part<ChroniclePages>().Ended.Values.MaxBy(static one => one.stageNumber);
        beginning.Time = last is null ? Realm.Founded - HeadStart : last.finishDate.AddHours(-HoursUpTo(last.stageNumber));
    }

    // Exchanges what older worlds have saved of the stages 2 and 3. Stage 2 was then the one that ranks alliances, which is now stage 3.
    private static void ExchangeStages(ChroniclePages pages)
    {
        if (!HasAlliances(2))
            return;
        Exchange(pages.Shares);
        // Stage 3 still runs, or it ended after the two had changed places: only stage 2 is wrong, and is measured anew.
        if (!pages.Ended.ContainsKey(3) || HasAlliances(3))
        {
            pages.Ended.Remove(2);
            return;
        }
        Exchange(pages.Ended);
        Exchange(pages.Ranks);
        // Each stage keeps its own number and dates.
        var (second, third) = (pages.Ended[2], pages.Ended[3]);
        (second.stageNumber, third.stageNumber) = (2, 3);
        (second.startDate, third.startDate) = (third.startDate, second.startDate);
        (second.finishDate, third.finishDate) = (third.finishDate, second.finishDate);

        bool HasAlliances(int number) => pages.Ended.GetValueOrDefault(number) is { rakingInfo.Count: > 0 };

        static void Exchange<T>(Dictionary<int, T> saved)
        {
            var hasSecond = saved.Remove(2, out var second);
            if (saved.Remove(3, out var third))
                saved[2] = third;
            if (hasSecond)
                saved[3] = second!;
        }
    }

    private void TellClaimable(Player player)
    {
        var won = player
            .Part<ChroniclePages>()
            .Ended.Values.Where(static stage => stage is { isSuccess: true, state: EChronicleStageState.Ended })
            .Select(static stage => stage.stageNumber);
        player.Send(
            new SC_INIT_CHRONICLE_NOTIFICATION_REWARD
            {
                canReceiveRewardStageNumbers = [.. won.Where(number => IsGrownFor(player, Row.GetChronicleStageNodeByIndex(number)))],
            }
        );
    }

    // Whether the temple is high enough for a stage's reward. The reward waits until it is.
    private bool IsGrownFor(Player player, ChronicleStageNode? stage) =>
        Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple) >= stage?.RewardDataNode.ConditionTempleLevel;

    private void TurnPage(Player player)
    {
        EndStages(player);
        if (player.IsOnline)
            player.Send(Describe(player));
    }

    private void EndStages(Player player)
    {
        var pages = player.Part<ChroniclePages>();
        foreach (var stage in Row.ChronicleStageList.Where(stage => EndOf(stage) <= Now && !pages.Ended.ContainsKey(stage.StageNumber)))
        {
            var record = Measure(player, stage, elapsed: 1);
            record.state = EChronicleStageState.Ended;
            record.finishDate = EndOf(stage);
            pages.Ended[stage.StageNumber] = record;
            pages.Ranks[stage.StageNumber] = RankOf(player, record);
            if (record.isSuccess && player.IsOnline && IsGrownFor(player, stage))
                player.Send(new SC_CHRONICLE_NOTIFICATION_REWARD { stageNumber = stage.StageNumber });
            if (stage.FogDataNode is not { IsFogAllRemove: true })
                continue;
            if (player.IsOnline)
                player.Send(new SC_FOG_ALL_CLEAR_BY_CHRONICLE_NOTIFY());
            Realm.Feature<FogFeature>().UncoverAll(player);
        }
    }

    private ChronicleStageClientData Measure(Player player, ChronicleStageNode stage, double elapsed)
    {
        var record = Goals.Measure(player, stage, player.Part<ChroniclePages>().Shares.GetValueOrDefault(stage.StageNumber), elapsed);
        record.stageNumber = stage.StageNumber;
        record.startDate = EndOf(stage).AddHours(-stage.PeriodHour);
        return record;
    }

    private int RankOf(Player player, ChronicleStageClientData record)
    {
        var allianceId = Realm.Alliances.Of(player)?.Id;
        return record.rakingInfo.Find(one => one.allianceId == allianceId)?.rank ?? 0;
    }

    private SC_ENTER_CHRONICLE Describe(Player player)
    {
        EndStages(player);
        var current = CurrentNumber;
        return new()
        {
            chronicleTemplateId = Row.TemplateId,
            currentStageNumber = current,
            stages = [.. Row.ChronicleStageList.Select(RecordOf)],
        };

        ChronicleStageClientData RecordOf(ChronicleStageNode stage)
        {
            if (player.Part<ChroniclePages>().Ended.TryGetValue(stage.StageNumber, out var ended))
                return ended;
            if (stage.StageNumber > current)
                return new() { stageNumber = stage.StageNumber };
            var running = Measure(player, stage, elapsed: 1 - (EndOf(stage) - Now).TotalHours / stage.PeriodHour);
            running.state = EChronicleStageState.Progress;
            running.isSuccess = false;
            return running;
        }
    }

    private SC_ENTER_CHRONICLE_FOR_VIEW DescribeForView(Player player)
    {
        var own = Describe(player);
        var stages = own.stages.Select(static one => new ChronicleStageViewingData
        {
            stageNumber = one.stageNumber,
            state = one.state == EChronicleStageState.Rewarded ? EChronicleStageState.Ended : one.state,
            achieveAmount = one.worldAchieveAmount,
            isSuccess = one.isSuccess,
            startDate = one.startDate,
            finishDate = one.finishDate,
            rakingInfo = one.rakingInfo,
        });
        return new()
        {
            chronicleTemplateId = own.chronicleTemplateId,
            currentStageNumber = own.currentStageNumber,
            stages = [.. stages],
        };
    }

    private SC_CHRONICLE_RECEIVE_REWARD Claim(Player player, int number)
    {
        if (
            player.Part<ChroniclePages>().Ended.GetValueOrDefault(number) is not { isSuccess: true } record
            || Row.GetChronicleStageNodeByIndex(number) is not { RewardDataNode: var reward } stage
        )
            return new() { result = EResultCS.FailedChronicleReceiveRewardStageIsNotComplete };
        if (record.state == EChronicleStageState.Rewarded)
            return new() { result = EResultCS.FailedChronicleReceiveRewardAlreadyReceived };
        if (!IsGrownFor(player, stage))
            return new() { result = EResultCS.FailedChronicleReceiveRewardTempleLevelCondition };
        IEnumerable<DataCenter.IStuff>? rows = reward.StuffRewardList;
        if (reward.RankingRewardId is { } rewardId)
        {
            // Stages that ended before ranks were saved go by the player's present alliance.
            if (!player.Part<ChroniclePages>().Ranks.TryGetValue(number, out var rank))
                rank = RankOf(player, record);
            rows = new Scoreboards(Realm).PrizeOf(rewardId, rank)?.StuffRewardList;
        }
        if (rows is null)
            return new() { result = EResultCS.FailedChronicleReceiveRewardNotInRanking };
        record.state = EChronicleStageState.Rewarded;
        return new() { receivedStuffs = Realm.Wallet.Reward(player, rows) };
    }
}
