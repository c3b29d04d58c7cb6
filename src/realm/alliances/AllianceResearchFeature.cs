/*
 * Carries each research of an alliance through a cycle of funding, ready, in progress, and then
 * either funding for the next level or complete. A funding request passes CheckFunding and
 * PayFunding before AddPoints fills the record; Start pays from the treasury and sets a timer
 * through AwaitEnd; Finish raises the level and spreads the new stats. The records in the
 * alliance's Researches are the shared state, and their level counts finished levels only, so the
 * level being funded or researched is one higher. At most one research runs at a time, which Start
 * enforces and RunningOf relies on.
 */
using static NetworkMessage.EResultCS;
using LevelRow = DataCenter.AllianceResearchLevel.DataNode;
using State = NetworkMessage.EAllianceResearchState;

namespace Realm;

/// <summary>
/// An alliance's research: members fund a level, an officer starts it with the alliance's stock, and when it is finished all members have
/// its bonus.
/// </summary>
public sealed class AllianceResearchFeature : Feature
{
    private AllianceFeature Alliances => Realm.Alliances;
    private TreasuryFeature Treasury => Realm.Feature<TreasuryFeature>();
    private DataCenter.AllianceResearch.CommonNode Common => Realm.Tables.AllianceResearch.CommonNode;

    protected override void Begin()
    {
        Alliances.Founded += GiveHeadStart;
        On<CS_ALLIANCE_RESEARCH_INFO_REQUEST>((player, _) => player.Send(Describe(player)));
        On<CS_ALLIANCE_RESEARCH_FUND>(Fund);
        Alliances.Answer<CS_ALLIANCE_RESEARCH_START>(
            EAllianceAuthority.AllianceResearch,
            (player, alliance, message) => Start(alliance, player.CharacterId, message.templateId)
        );
        Alliances.Answer<CS_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET>(EAllianceAuthority.AllianceRecommendResearchFunding, Recommend);
        Command("AllianceResearchFinish", (Player player) => Finish(Alliances.Of(player) ?? new()));
        // Timers have to be set again for research that was already running when the feature
        // begins, or it would never finish.
        foreach (var alliance in Alliances.All)
            AwaitEnd(alliance);
    }

    /// <summary>
    /// Fills a new player's funding charges to the most they may hold. Each funding at normal cost
    /// spends one.
    /// </summary>
    public override void Create(Player player)
    {
        var charges = Realm.Wallet.MostPoints(player, EPointType.AllianceFundingRemainCount);
        Realm.Wallet.Refund(player, [StuffData.Of(EPointType.AllianceFundingRemainCount, charges)]);
    }

    /// <summary>
    /// The gem price depends on this count, so the reset also brings the price back to that of the
    /// day's first funding.
    /// </summary>
    public override void NewDay(Player player) => player.Part<AllianceShare>().GemFundingsToday = 0;

    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) =>
        StatsOf(Alliances.Of(player) ?? new()).Select(static one => (one.StatId, one.Value, EStatReason.AllianceResearch));

    /// <summary>
    /// Only the row of the level reached counts for each research; rows of lower levels are not
    /// added up. Records without a row for their level, such as one still at level 0 when the table
    /// starts at 1, drop out through OfType.
    /// </summary>
    public IEnumerable<(string StatId, string Value)> StatsOf(Alliance alliance) =>
        alliance.Researches.Values.Select(one => LevelOf(one.templateId, one.level)).OfType<LevelRow>().SelectMany(StatsOf);

    /// <summary>
    /// Expects each stat id to exist in the stat table; an unknown one throws here.
    /// </summary>
    public List<StatData> DescribeStats(Alliance alliance) =>
        [
            .. StatsOf(alliance)
                .Select(one => new StatData
                {
                    templateId = Realm.Tables.Stat.GetDataNode(one.StatId)!.TemplateId,
                    value = one.Value,
                    reason = EStatReason.AllianceResearch,
                }),
        ];

    /// <summary>
    /// Returns null when nothing is in progress. The result is the stored record itself, so changes
    /// to it are changes to the alliance.
    /// </summary>
    public static AllianceResearchData? RunningOf(Alliance alliance) =>
        alliance.Researches.Values.FirstOrDefault(static one => one.state == State.Progress);

    /// <summary>
    /// Goes through the table rather than the alliance's records, so a research that was never
    /// touched counts as unknown.
    /// </summary>
    public bool IsAllKnown(Alliance alliance) =>
        Realm.Tables.AllianceResearch.DataList.All(row => NextOf(RecordOf(alliance, row.TemplateId)) is null);

    /// <summary>Success when the next level of a research takes funding now.</summary>
    public EResultCS CheckFunding(Alliance alliance, int templateId)
    {
        // A template that does not exist also gets a blank record here, and is then refused
        // because it has no next level.
        var record = RecordOf(alliance, templateId);
        if (NextOf(record) is not { } next)
            return FailedAllianceResearchFundingInvalidTemplated;
        // Having a next level is not enough: a full research waits for its start, and a running
        // one takes points again only after Finish.
        if (record.state != State.OnFunding)
            return record.state == State.Ready
                ? FailedAllianceResearchFundingAlreadyFull
                : FailedAllianceResearchFundingStateIsNotOnFunding;
        var needed = next.ResearchConditionList.Select(static one => one.RefNodeBy_ResearchLevelId()!);
        // A research without a record counts as level 0. If level 3 of another research is needed,
        // level 2 fails and level 3 passes.
        var isOpen = needed.All(level => RecordOf(alliance, level.RefNodeBy_ResearchId()!.TemplateId).level >= level.Level);
        return isOpen ? Success : FailedAllianceResearchFundingPreResearchIsNotComplete;
    }

    /// <summary>Adds a member's points to a research that takes funding.</summary>
    public void AddPoints(Alliance alliance, long characterId, int templateId, long points)
    {
        // Callers must have had Success from CheckFunding. Without a next level the line below
        // throws, and a running research would be set back to a funding state.
        var record = RecordOf(alliance, templateId);
        var needed = NextOf(record)!.NeedFundingPoint;
        // Points above the need are lost to the research but still count for the member: with 950
        // of 1000 funded, 100 more give 1000 and Ready, while the giver is credited with 100.
        record.fundedAmount = Math.Min(needed, record.fundedAmount + points);
        record.state = record.fundedAmount == needed ? State.Ready : State.OnFunding;
        // FundingRankFeature compares this time with the current week to decide whether the weekly
        // ranking is due.
        alliance.LastFunded = Realm.Now.UtcDateTime;
        if (alliance.Member(characterId) is { } giver)
        {
            giver.Count(EAllianceMemberRankingType.ResearchPoint, points);
            giver.FundedToday += points;
            giver.FundedThisWeek += points;
        }
        Change(alliance, record);
    }

    /// <summary>
    /// Checks everything that can refuse before it touches the treasury, so a refused start costs
    /// nothing. The state changes only after payment has succeeded.
    /// </summary>
    public EResultCS Start(Alliance alliance, long characterId, int templateId)
    {
        var record = RecordOf(alliance, templateId);
        if (NextOf(record) is not { } next)
            return FailedAllianceResearchStartAlreadyComplete;
        if (RunningOf(alliance) is not null)
            return FailedAllianceResearchStartAlreadyProgressed;
        if (record.state != State.Ready)
            return FailedAllianceResearchStartFundedAmountIsNotSufficient;
        var paid = Treasury.Pay(
            alliance,
            characterId,
            TreasuryFeature.Price(next.ResearchCostList),
            EAllianceCurrencyUseReason.Research,
            next.TemplateId
        );
        if (paid != Success)
            return paid;
        (record.state, record.researchStartTime) = (State.Progress, Realm.Now.UtcDateTime);
        Change(alliance, record);
        AwaitEnd(alliance);
        return Success;
    }

    // Returns the stats that a level adds, with those of the skill that it grants.
    private static IEnumerable<(string StatId, string Value)> StatsOf(LevelRow level)
    {
        // A level without a skill gives an empty list here, so only its own stats remain.
        var functions = (level.RefNodeBy_SkillId()?.FunctionSetList ?? []).SelectMany(static set => set.FunctionList);
        var ofSkill = functions.Select(static one => (one.RefNodeBy_Id()!.FunctionArgument!, one.Value));
        return level.StatDataList.Select(static one => (one.StatId, one.StatValue)).Concat(ofSkill);
    }

    /// <summary>
    /// A blank record is not stored by this method. Whoever changes one must put it into
    /// Researches, as Change and Seed do, or the change is lost.
    /// </summary>
    private static AllianceResearchData RecordOf(Alliance alliance, int templateId) =>
        alliance.Researches.GetValueOrDefault(templateId) ?? new AllianceResearchData { templateId = templateId };

    /// <summary>
    /// Returns null for an unknown research as well as for a level that the table lacks. Callers
    /// use that null to tell that a research is at its end.
    /// </summary>
    private LevelRow? LevelOf(int templateId, int level) =>
        Realm.Tables.AllianceResearch.GetDataNodeByIndex(templateId) is { } row
            ? Realm.Tables.AllianceResearchLevel.GetDataNode(row.Id, level)
            : null;

    private LevelRow? NextOf(AllianceResearchData record) => LevelOf(record.templateId, record.level + 1);

    /// <summary>
    /// Stores the record before telling the members, which is what makes a blank record from
    /// RecordOf lasting.
    /// </summary>
    private void Change(Alliance alliance, AllianceResearchData record)
    {
        alliance.Researches[record.templateId] = record;
        Alliances.Tell(alliance, new SC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE { changed = record });
    }

    private SC_ALLIANCE_RESEARCH_INFO Describe(Player player)
    {
        if (Alliances.Of(player) is not { } alliance)
            return new() { result = FailedAllianceNotJoined };
        return new()
        {
            researchDataList = [.. alliance.Researches.Values],
            dailyFundingContribution = (int)alliance.Member(player.CharacterId)!.FundedToday,
            dailyGemFundingCount = player.Part<AllianceShare>().GemFundingsToday,
            recommendResearchTemplateId = alliance.RecommendedResearch,
        };
    }

    // Sends the reply before the research's new record. The client adds the points by itself, and the record then replaces its sum.
    private void Fund(Player player, CS_ALLIANCE_RESEARCH_FUND message)
    {
        var alliance = Alliances.Of(player);
        var result = alliance is null ? FailedAllianceNotJoined : CheckFunding(alliance, message.templateId);
        if (result == Success)
            result = PayFunding(player, message);
        // One multiplier serves points, credit and the reply, so it is drawn once, before the
        // reply. If nothing is picked, it is 1.
        var times = Realm.Wallet.Pick(Common.FundingCriticalList, static one => one.Prob)?.MultipleValue ?? 1;
        player.Send(
            new SC_ALLIANCE_RESEARCH_FUND
            {
                result = result,
                templateId = message.templateId,
                useNormalCost = message.useNormalCost,
                criticalValue = times,
            }
        );
        if (result != Success)
            return;
        var points = times * Common.FundingRewardNode.FundingValue;
        // Counted only after payment, so a gem funding is priced by the ones before it and not by
        // itself.
        player.Part<AllianceShare>().GemFundingsToday += message.useNormalCost ? 0 : 1;
        AddPoints(alliance!, player.CharacterId, message.templateId, points);
        Treasury.GiveCredit(player, times * Common.FundingRewardNode.IndividualCredit);
        Realm.Raise(player, DeedKind.Funded);
    }

    /// <summary>
    /// Expects CheckFunding to have found the research. Gem funding needs no charge; normal funding
    /// pays the charge and the cost in one call.
    /// </summary>
    private EResultCS PayFunding(Player player, CS_ALLIANCE_RESEARCH_FUND message)
    {
        if (!message.useNormalCost)
            return Realm.Wallet.PayGems(player, Common.GemFundingCostNode.PriceAfter(player.Part<AllianceShare>().GemFundingsToday));
        var cost = Realm.Tables.AllianceResearch.GetDataNodeByIndex(message.templateId)!.NormalFundingCostNode;
        var charge = StuffData.Of(EPointType.AllianceFundingRemainCount, 1);
        return Realm.Wallet.Pay(player, [charge, .. Realm.Wallet.Price([cost])]);
    }

    /// <summary>
    /// A template id of 0 clears the recommendation. Other ids must have a first level in the
    /// table.
    /// </summary>
    private EResultCS Recommend(Player player, Alliance alliance, CS_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET message)
    {
        if (message.researchTemplateId != 0 && LevelOf(message.researchTemplateId, 1) is null)
            return FailedAllianceResearchFundingInvalidTemplated;
        alliance.RecommendedResearch = message.researchTemplateId;
        return Success;
    }

    private void AwaitEnd(Alliance alliance)
    {
        if (RunningOf(alliance) is not { } running)
            return;
        // The start time is remembered so that the timer can tell whether it still belongs to the
        // same run.
        var start = running.researchStartTime;
        Realm.After(
            start.AddHours(NextOf(running)?.ResearchTimeHour ?? 0) - Realm.Now.UtcDateTime,
            () =>
            {
                // An outdated timer must do nothing. If the research was finished by command, or
                // its start was moved as in GiveHeadStart, the record or the time no longer
                // matches.
                if (RunningOf(alliance) == running && running.researchStartTime == start)
                    Finish(alliance);
            }
        );
    }

    /// <summary>
    /// Does nothing when no research is running, so the timer and the command can both call it.
    /// </summary>
    private void Finish(Alliance alliance)
    {
        if (RunningOf(alliance) is not { } record)
            return;
        // The old stats must be read before the level rises, because members are told which stats
        // go and which come.
        var before = DescribeStats(alliance);
        record.level++;
        record.fundedAmount = 0;
        // Looks at the level after the one just finished, so it must follow the increment.
        record.state = NextOf(record) is null ? State.Complete : State.OnFunding;
        // A completed research takes no more funding, so it must not stay recommended.
        if (record.state == State.Complete && alliance.RecommendedResearch == record.templateId)
            alliance.RecommendedResearch = 0;
        Change(alliance, record);
        Realm.Feature<HoldingFeature>().ApplyResearch(alliance);
        Alliances.Tell(alliance, new SC_CHANGE_ALLIANCE_STAT_DATA { deleted = before, added = DescribeStats(alliance) });
        Alliances.PlayersOf(alliance).ForEach(Realm.Stats.Refresh);
        Alliances.Announce(alliance);
    }

    // Gives an alliance of computer-played neighbours two finished levels, a research that ends within minutes, and one that lacks only a
    // quarter of its points. A level takes hours, so players would otherwise see none end.
    private void GiveHeadStart(Alliance alliance)
    {
        // An alliance that has no members yet when it is founded gets no head start.
        if (alliance.Members.Count == 0)
            return;
        Seed("Alliance_Members").level = 1;
        Seed("Alliance_Masons").level = 1;
        var running = Seed("Alliance_Stones");
        (running.state, running.fundedAmount) = (State.Ready, NextOf(running)!.NeedFundingPoint);
        // Goes through Start, so the alliance's stock pays the cost as usual.
        Start(alliance, alliance.LeaderId, running.templateId);
        // Moves the start into the past so that five minutes remain: for a level of 8 hours it
        // goes back 7 hours and 55 minutes.
        running.researchStartTime += TimeSpan.FromMinutes(5) - TimeSpan.FromHours(NextOf(running)!.ResearchTimeHour);
        // Start has set a timer for the full time. This one fits the moved start, and the earlier
        // one will find a different start time and do nothing.
        AwaitEnd(alliance);
        var funded = Seed("Alliance_Hammers");
        // Multiplying first keeps whole-number division from losing the fraction: 1000 points give
        // 750, whereas 3 / 4 alone would be 0.
        funded.fundedAmount = NextOf(funded)!.NeedFundingPoint * 3 / 4;
        alliance.RecommendedResearch = funded.templateId;

        AllianceResearchData Seed(string id)
        {
            // Stores the record at once, so the changes made to the returned object afterwards
            // reach the alliance.
            var record = RecordOf(alliance, Realm.Tables.AllianceResearch.GetDataNode(id)!.TemplateId);
            alliance.Researches[record.templateId] = record;
            return record;
        }
    }
}
