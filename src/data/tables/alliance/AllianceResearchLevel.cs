/*
 * Keeps the levels of all researches in one flat list, where `ResearchId` and `Level` together
 * look up a row. Each row has its own costs, conditions and stats. A condition here names an exact
 * level of a research, whereas one in `AllianceResearch` names only the research.
 */
namespace DataCenter.AllianceResearchLevel;

/// <summary>Every level of every alliance research.</summary>
[Table(139)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(ResearchId), nameof(Level)), Texts("AllianceResearchLevelName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("AllianceResearch.Data@id")] public partial string ResearchId { get; }
    public partial int Level { get; }
    public partial int NeedFundingPoint { get; }
    public partial int ResearchTimeHour { get; }
    /// <summary>
    /// Null on a level that names no skill, so check it before going to `SkillCore`.
    /// </summary>
    [Reference("SkillCore.Data@id")] public partial string? SkillId { get; }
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
    /// The id of a row in this same table, which fixes both the research and its level.
    /// </summary>
    [Reference("AllianceResearchLevel.Data@id")] public partial string ResearchLevelId { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    /// <summary>
    /// Text, not a number: it has to be parsed before any reckoning.
    /// </summary>
    public partial string StatValue { get; }
    public partial EStatRange StatRange { get; }
    public partial EStatReason StatReason { get; }
}
