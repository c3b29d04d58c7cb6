namespace DataCenter.BattlePass;

/// The battle pass: rounds, missions and rewards by level.
[Table(175)]
public sealed partial class Root
{
    public SettingNode SettingNode { get; private set; }
    public DataNode[] DataList { get; private set; }
    public MissionGroupNode[] MissionGroupList { get; private set; }
    public RewardGroupNode[] RewardGroupList { get; private set; }
}

[Row]
public sealed partial class SettingNode
{
    [Reference("Package.Data@id")] public string PackageId { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int LevelUpExp { get; private set; }
    public int PriceGemPerExp { get; private set; }
    public int MaxBattlePassLevel { get; private set; }
    public int StartTempleLevel { get; private set; }
    public int PremiumRewardExp { get; private set; }
    public RoundNode[] RoundList { get; private set; }
}

[Row]
public sealed partial class RoundNode
{
    [Key] public int Round { get; private set; }
    [Reference("BattlePass.MissionGroup@id")] public int MissionGroupId { get; private set; }
    [Reference("BattlePass.RewardGroup@id")] public int RewardGroupId { get; private set; }
    [Asset] public string? Image { get; private set; }
}

[Row]
public sealed partial class MissionGroupNode
{
    [Key] public int Id { get; private set; }
    public MissionNode[] MissionList { get; private set; }
}

[Row]
public sealed partial class MissionNode
{
    [Key] public int TemplateId { get; private set; }
    public EBattlePassMissionType MissionType { get; private set; }
    public int Order { get; private set; }
    [Asset] public string? Icon { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public int RewardPassExp { get; private set; }
    public DayNode[] DayList { get; private set; }
}

[Row]
public sealed partial class DayNode
{
    public int DayNumber { get; private set; }
}

[Row]
public sealed partial class RewardGroupNode
{
    [Key] public int Id { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    [Key] public int Level { get; private set; }
    public bool ShowReward { get; private set; }
    public FreeRewardNode FreeRewardNode { get; private set; }
    public PremiumRewardNode PremiumRewardNode { get; private set; }
}

[Row]
public sealed partial class FreeRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class PremiumRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
