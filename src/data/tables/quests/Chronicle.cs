namespace DataCenter.Chronicle;

/// The chronicle of a kingdom: stages that all its players reach together.
[Table(97)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("ChronicleName", "ChronicleDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ChronicleStageNode[] ChronicleStageList { get; private set; }
}

[Row]
public sealed partial class ChronicleStageNode
{
    [Key] public string Id { get; private set; }
    [Index] public int StageNumber { get; private set; }
    public int PeriodHour { get; private set; }
    [Asset] public string ImageResourcePath { get; private set; }
    public bool? ShowAllianceList { get; private set; }
    public AchieveConditionNode AchieveConditionNode { get; private set; }
    public RewardDataNode RewardDataNode { get; private set; }
    public UnlockDataNode[] UnlockDataList { get; private set; }
    public FogDataNode? FogDataNode { get; private set; }
}

[Row]
public sealed partial class AchieveConditionNode
{
    public EChronicleConditionType ConditionTargetType { get; private set; }
    public string ConditionId { get; private set; }
}

[Row]
public sealed partial class RewardDataNode
{
    [Reference("RankingReward.Data@id")] public string? RankingRewardId { get; private set; }
    public int ConditionTempleLevel { get; private set; }
    public StuffRewardNode[] StuffRewardList { get; private set; }
}

[Row]
public sealed partial class StuffRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class UnlockDataNode
{
    public EFieldObjectType OpenFieldObject { get; private set; }
    public EContentsUnlockType UnlockType { get; private set; }
    public int? UnlockValue { get; private set; }
    [Asset] public string Icon { get; private set; }
    public string IconText { get; private set; }
}

[Row]
public sealed partial class FogDataNode
{
    public bool IsFogAllRemove { get; private set; }
    public string Icon { get; private set; }
    public string IconText { get; private set; }
}
