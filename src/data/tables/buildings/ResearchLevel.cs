/*
 * Lists the levels of all researches in one flat table, where `ResearchId` and `Level` together
 * look up a row. Each row has its own time, costs, conditions and stats, while name, icon and
 * place in the tree come from `Research`.
 */
namespace DataCenter.ResearchLevel;

/// <summary>Every level of every research: what it needs, costs and gives.</summary>
[Table(47)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(ResearchId), nameof(Level))]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Research.Data@id")] public partial string ResearchId { get; }
    public partial int Level { get; }
    public partial int GodPower { get; }
    public partial int ResearchTime { get; }
    public partial ResearchCostNode[] ResearchCostList { get; }
    public partial ResearchConditionNode[] ResearchConditionList { get; }
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class ResearchCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class ResearchConditionNode
{
    /// <summary>
    /// Says how to read `ConditionLevelId`. Check it first, since the id alone doesn't tell what
    /// kind of level it names.
    /// </summary>
    public partial EResearchConditionType ConditionType { get; }
    /// <summary>
    /// Has no `Reference`, unlike the conditions in `BuildingLevel`, which always name a row of
    /// their own table.
    /// </summary>
    public partial string ConditionLevelId { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    /// <summary>
    /// Text, so it needs parsing; `StatRange` and `StatReason` belong to the same entry and should
    /// be passed on with it.
    /// </summary>
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
}
