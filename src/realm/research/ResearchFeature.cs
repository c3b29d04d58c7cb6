/*
 * Takes research from the request to its bonuses. Start checks the next level and hands it as a
 * job to the time job feature, with which Begin registers Finish, GiveUp and Count. Learn is the
 * only method that writes the levels; Finish, Grow and the command go through it, and it tells the
 * client and refreshes the stats. Power and stats are derived from the stored levels each time.
 * Messages, jobs and stored levels use numeric template ids, while the tables refer to each other
 * by string ids; LevelOf and RowOf translate.
 */
using DataCenter;
using LevelRow = DataCenter.ResearchLevel.DataNode;

namespace Realm;

/// <summary>The academy's research, one level at a time. Finished research gives bonuses and power.</summary>
internal sealed class ResearchFeature : Feature
{
    // A grown city has researched all that an academy of this level can, so that something is left to do.
    private const int GrownAcademy = 12;

    private TimeJobFeature Jobs => Realm.Feature<TimeJobFeature>();

    protected override void Begin()
    {
        On<CS_RESEARCH_LEVEL_UP>((player, message) => player.Send(new SC_RESEARCH_LEVEL_UP { result = Start(player, message) }));
        Jobs.Handle(ETimeJobType.Research, Finish, GiveUp, Count);
        Command("ResearchAll", (Player player) => Learn(player, Realm.Tables.ResearchLevel.DataList));
    }

    public override void Grow(Player player) => Learn(player, Realm.Tables.ResearchLevel.DataList.Where(IsKnownWhenGrown));

    public override void Login(Player player) => player.Send(new SC_INIT_RESEARCH_DATA { researches = Records(player) });

    /// <summary>
    /// Only the row of each research's highest level counts. At level 3 the power comes from row 3
    /// alone, not from rows 1 to 3 together.
    /// </summary>
    public override long PowerOf(Player player) => Known(player).Sum(static level => (long)level.GodPower);

    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) =>
        Known(player).SelectMany(static level => level.StatDataList).Select(static stat => (stat.StatId, stat.StatValue, stat.StatReason));

    /// <summary>Returns the highest researched level of each research.</summary>
    public IEnumerable<LevelRow> Known(Player player) =>
        player.Part<Researches>().Levels.Select(one => RowOf(one.Key, one.Value)).OfType<LevelRow>();

    /// <summary>Whether the player has researched the level with this id.</summary>
    public bool HasLevel(Player player, string levelId) =>
        Realm.Tables.ResearchLevel.GetDataNode(levelId) is { } need && LevelOf(player, need.ResearchId) >= need.Level;

    /// <summary>
    /// Every level row has to be reached, so the top one decides: with rows 1 to 5, a player at
    /// level 4 fails at row 5.
    /// </summary>
    public bool IsAllKnown(Player player) =>
        Realm.Tables.ResearchLevel.DataList.All(level => LevelOf(player, level.ResearchId) >= level.Level);

    private EResultCS Start(Player player, CS_RESEARCH_LEVEL_UP message)
    {
        // A research without an entry counts as level 0, so its level 1 is next. No row is found
        // for an unknown research or above the top level, and both are refused here.
        if (RowOf(message.templateId, player.Part<Researches>().Levels.GetValueOrDefault(message.templateId) + 1) is not { } next)
            return EResultCS.FailedResearchLevelUp;
        if (Refusal(player, next, message.byInstant) is { } refusal)
            return refusal;
        // The job must carry the template id and the level, since Finish, Count and GiveUp find
        // the row again by these two.
        var job = new TimeJobData
        {
            jobType = ETimeJobType.Research,
            templateId = message.templateId,
            level = next.Level,
            needTime = Realm.Stats.Formula(player, "ResearchTimeFormula").GetSeconds(next.ResearchTime),
        };
        var price = Realm.Wallet.Price(next.ResearchCostList);
        // The deed is passed along as a callback, so it is left to Buy whether the research counts
        // as begun.
        return Jobs.Buy(
            player,
            job,
            price,
            message.byInstant,
            () => Realm.Raise(player, DeedKind.ResearchBegun, 1, next.ResearchId, next.Level)
        );
    }

    // Returns why the research can't begin. With gems (`instant`) it may begin while the academy is busy, but not when that very research
    // is under way.
    private EResultCS? Refusal(Player player, LevelRow next, bool instant)
    {
        var research = next.RefNodeBy_ResearchId()!;
        // With research 7 under way, 8 can be begun with gems but not without, and 7 in neither
        // way. The known level rises only when a job is finished, so a second job for 7 would buy
        // the same level twice.
        if (Jobs.Of(player).Any(job => job.jobType == ETimeJobType.Research && (!instant || job.templateId == research.TemplateId)))
            return EResultCS.FailedResearchLevelUpAlreadyResearching;
        // These conditions belong to the research as a whole and ask for level 1 of others. Those
        // below belong to the single level and name an exact level.
        if (research.ResearchConditionList.Any(before => LevelOf(player, before.ResearchId) < 1))
            return EResultCS.FailedPreConditionResearch;
        foreach (var condition in next.ResearchConditionList)
        {
            // A condition of any other type is taken as one for a building.
            var isResearch = condition.ConditionType == EResearchConditionType.Research;
            if (isResearch && !HasLevel(player, condition.ConditionLevelId))
                return EResultCS.FailedPreConditionResearch;
            if (!isResearch && !Realm.Feature<BuildingFeature>().HasLevel(player, condition.ConditionLevelId))
                return EResultCS.FailedPreConditionBuilding;
        }
        return null;
    }

    private void Finish(Player player, TimeJobData job)
    {
        if (RowOf(job.templateId, job.level) is { } level)
            Learn(player, [level]);
    }

    /// <summary>
    /// The deed is raised here and not in Learn, so levels that come from Grow or the command don't
    /// count as researched.
    /// </summary>
    private void Count(Player player, TimeJobData job)
    {
        if (RowOf(job.templateId, job.level) is { } level)
            Realm.Raise(player, DeedKind.Researched, 1, level.ResearchId, level.Level);
    }

    /// <summary>
    /// If the level's row is gone, the price is that of an empty cost list.
    /// </summary>
    private void GiveUp(Player player, TimeJobData job) =>
        Jobs.RefundPart(player, Realm.Wallet.Price(RowOf(job.templateId, job.level)?.ResearchCostList ?? []));

    private void Learn(Player player, IEnumerable<LevelRow> learned)
    {
        var levels = player.Part<Researches>().Levels;
        HashSet<int> changed = [];
        foreach (var level in learned)
        {
            var research = level.RefNodeBy_ResearchId()!.TemplateId;
            // Keeps the higher level, so the rows may come in any order, and a lower one never
            // takes a level away: 3, 1, 2 ends at 3.
            levels[research] = Math.Max(levels.GetValueOrDefault(research), level.Level);
            changed.Add(research);
        }
        player.Send(new SC_CHANGE_RESEARCH_DATA { updated = Records(player).FindAll(one => changed.Contains(one.templateId)) });
        // Has to follow the loop, as StatsOf and PowerOf read the levels written there.
        Realm.Stats.Refresh(player);
    }

    /// <summary>
    /// A level is left out if it needs a building above level 12, so 12 passes and 13 doesn't. A
    /// condition whose id isn't among the building levels passes.
    /// </summary>
    private bool IsKnownWhenGrown(LevelRow level) =>
        level.ResearchConditionList.All(condition =>
            Realm.Tables.BuildingLevel.GetDataNode(condition.ConditionLevelId) is not { Level: > GrownAcademy }
        );

    /// <summary>
    /// An unknown research and one never begun both give 0.
    /// </summary>
    private int LevelOf(Player player, string researchId) =>
        Realm.Tables.Research.GetDataNode(researchId) is { } row ? player.Part<Researches>().Levels.GetValueOrDefault(row.TemplateId) : 0;

    private LevelRow? RowOf(int templateId, int level) =>
        Realm.Tables.Research.GetDataNodeByIndex(templateId) is { } row ? Realm.Tables.ResearchLevel.GetDataNode(row.Id, level) : null;

    /// <summary>
    /// The client gets the level as a byte, so levels must not exceed 255.
    /// </summary>
    private static List<ResearchData> Records(Player player) =>
        [.. player.Part<Researches>().Levels.Select(static one => new ResearchData { templateId = one.Key, level = (byte)one.Value })];
}
