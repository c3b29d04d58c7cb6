using DataCenter;
using LevelRow = DataCenter.ResearchLevel.DataNode;

namespace Verdanth;

/// <summary>One research and the player's level in it. The server's record of it is `NetworkMessage.ResearchData`.</summary>
public sealed class ResearchData(DataCenter.Research.DataNode node, IReadOnlyList<LevelRow> levels)
{
    /// <summary>
    /// One condition of the next level: the level of a building, or that of another research. `Condition` is true when it is met.
    /// </summary>
    public readonly record struct ResearchLevelCondition(
        bool Condition,
        DataCenter.BuildingLevel.DataNode? BuildlingLevelData,
        LevelRow? ResearchLevelData
    );

    public DataCenter.Research.DataNode Node => node;
    public string Id => node.Id;
    public int TemplateId => node.TemplateId;
    public string Name => StringTable.GetResearchNameString(Id) ?? "";

    /// <summary>All levels of the research, the lowest first.</summary>
    public IReadOnlyList<LevelRow> Levels => levels;

    /// <summary>The row of the player's level in this research; null before the first level.</summary>
    public LevelRow? LevelNode { get; private set; }

    /// <summary>The row of the next level; null at the last level.</summary>
    public LevelRow? NextLevelNode => RowOf(Level + 1);

    public int Level => LevelNode?.Level ?? 0;
    public int MaxLevel => levels.Count == 0 ? 0 : levels[^1].Level;
    public bool IsMaxLevel => Level >= MaxLevel;
    public int GodPower => LevelNode?.GodPower ?? 0;

    /// <summary>Whether the academy works on this research, or has finished a level that waits to be collected.</summary>
    public bool IsResearchRunning => ResearchManager.Instance.RunningTimeJob?.ResearchTempleteId == TemplateId;

    /// <summary>Whether the research is unlocked: the player has a level in every research before it in the tree.</summary>
    public bool IsResearchCondition =>
        node.ResearchConditionList.All(static one => ResearchManager.Instance.Find(one.ResearchId)?.Level > 0);

    /// <summary>
    /// Whether the next level can be started now: the academy is free, all conditions are met, and the player has the goods.
    /// </summary>
    public bool CanBegin =>
        !ResearchManager.Instance.IsRunning
        && IsResearchCondition
        && NextLevelNode is { } next
        && ResearchLevelConditions.TrueForAll(static need => need.Condition)
        && next.ResearchCostList.All(static cost => StuffUtil.GetAmount(cost.StuffType, cost.StuffId) >= cost.StuffAmount);

    /// <summary>The conditions of the next level, met or not; empty at the last level.</summary>
    public List<ResearchLevelCondition> ResearchLevelConditions => [.. (NextLevelNode?.ResearchConditionList ?? []).Select(Check)];

    /// <summary>Seconds that the next level takes with the player's bonuses.</summary>
    public int NextLevelSeconds
    {
        get
        {
            var plain = NextLevelNode?.ResearchTime ?? 0;
            return StatManager.Instance.GetStatFormula("ResearchTimeFormula")?.GetSeconds(plain) ?? plain;
        }
    }

    internal void SetLevel(int level) => LevelNode = RowOf(level);

    private LevelRow? RowOf(int level) => DataContext.Tables.ResearchLevel.GetDataNode(Id, level);

    private static ResearchLevelCondition Check(DataCenter.ResearchLevel.ResearchConditionNode condition)
    {
        if (condition.ConditionType == EResearchConditionType.Building)
        {
            var building = DataContext.Tables.BuildingLevel.GetDataNode(condition.ConditionLevelId);
            return new(building is not null && BuildingUtils.IsBuilt(building), building, null);
        }
        var research = DataContext.Tables.ResearchLevel.GetDataNode(condition.ConditionLevelId);
        return new(research is not null && ResearchManager.Instance.Find(research.ResearchId)?.Level >= research.Level, null, research);
    }
}
