/*
 * Gives the shape of a table in which a row holds a list of stages, and a stage holds its goal,
 * its rewards, what it unlocks and, optionally, its fog. Root's type arguments repeat the types of
 * DataNode's [Key] and [Index] properties, string and int, so the two must change together. A
 * stage names its goal by type and id and carries no amount of its own.
 */
namespace DataCenter.Chronicle;

/// <summary>The chronicle of a kingdom: stages that all its players reach together.</summary>
[Table(97)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ChronicleStageNode[] ChronicleStageList { get; }
}

[Row]
[Texts(
    "ChronicleName",
    "ChronicleDesc",
    "ChronicleRewardInfo",
    "ChronicleProgress",
    "ChronicleUnOpen",
    "ChronicleCompletion01",
    "ChronicleCompletion02",
    "ChronicleUnfinished"
)]
public sealed partial class ChronicleStageNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int StageNumber { get; }
    public partial int PeriodHour { get; }
    [Asset] public partial string ImageResourcePath { get; }
    /// <summary>
    /// Null is a third state beside false, so a plain `if` won't compile: compare with true or give
    /// a default.
    /// </summary>
    public partial bool? ShowAllianceList { get; }
    public partial AchieveConditionNode AchieveConditionNode { get; }
    public partial RewardDataNode RewardDataNode { get; }
    public partial UnlockDataNode[] UnlockDataList { get; }
    /// <summary>
    /// Null for a stage without fog data, so test it before reading IsFogAllRemove.
    /// </summary>
    public partial FogDataNode? FogDataNode { get; }
}

[Row]
public sealed partial class AchieveConditionNode
{
    public partial EChronicleConditionType ConditionTargetType { get; }
    /// <summary>
    /// Read it together with ConditionTargetType: the id alone doesn't say which kind of condition
    /// it names.
    /// </summary>
    public partial string ConditionId { get; }
}

[Row]
public sealed partial class RewardDataNode
{
    [Reference("RankingReward.Data@id")] public partial string? RankingRewardId { get; }
    public partial int ConditionTempleLevel { get; }
    public partial StuffRewardNode[] StuffRewardList { get; }
}

[Row]
public sealed partial class StuffRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class UnlockDataNode
{
    public partial EFieldObjectType OpenFieldObject { get; }
    public partial EContentsUnlockType UnlockType { get; }
    /// <summary>
    /// May be null while UnlockType is set, so code that switches on the type must cope with a
    /// missing number.
    /// </summary>
    public partial int? UnlockValue { get; }
    [Asset] public partial string Icon { get; }
    public partial string IconText { get; }
}

[Row]
public sealed partial class FogDataNode
{
    public partial bool IsFogAllRemove { get; }
    public partial string Icon { get; }
    public partial string IconText { get; }
}
