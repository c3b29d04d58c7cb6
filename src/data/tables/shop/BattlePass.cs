/*
 * Ties together four sections: a setting, the passes, the mission groups and the reward groups. A
 * pass lists its rounds, and each round picks one mission group and one reward group by id, so
 * several rounds can share a group. Missions give pass experience, and every level costs the same
 * LevelUpExp, from which the methods here and PackageRules.PassLevelAt work out prices and levels.
 */
namespace DataCenter.BattlePass;

/// <summary>The battle pass: rounds, missions and rewards by level.</summary>
[Table(175)]
public sealed partial class Root
{
    public partial SettingNode SettingNode { get; }
    public partial DataNode[] DataList { get; }
    public partial MissionGroupNode[] MissionGroupList { get; }
    public partial RewardGroupNode[] RewardGroupList { get; }
}

[Row]
public sealed partial class SettingNode
{
    [Reference("Package.Data@id")] public partial string PackageId { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// The divisor of ExpToNextLevel: with 100 and an exp of 250 the remainder is 50, so 50 are
    /// lacking; with an exp of 200 a full 100 are, not 0. At zero or below the method returns 0
    /// instead of dividing.
    /// </summary>
    public partial int LevelUpExp { get; }
    /// <summary>
    /// Multiplied by the lacking experience in PriceOfNextLevel: 50 lacking at 2 gems each cost
    /// 100.
    /// </summary>
    public partial int PriceGemPerExp { get; }
    /// <summary>
    /// Not consulted by ExpToNextLevel or PriceOfNextLevel, which go on giving values past the last
    /// level; a caller must compare the level with this first.
    /// </summary>
    public partial int MaxBattlePassLevel { get; }
    public partial int StartTempleLevel { get; }
    public partial int PremiumRewardExp { get; }
    public partial RoundNode[] RoundList { get; }

    /// <summary>Returns how much experience a player with `exp` lacks for the next level.</summary>
    public long ExpToNextLevel(long exp) => LevelUpExp > 0 ? LevelUpExp - exp % LevelUpExp : 0;

    /// <summary>Returns the price in gems of the experience that a player with `exp` lacks for the next level.</summary>
    public long PriceOfNextLevel(long exp) => ExpToNextLevel(exp) * PriceGemPerExp;
}

[Row]
public sealed partial class RoundNode
{
    [Key] public partial int Round { get; }
    /// <summary>
    /// An int because MissionGroupNode.Id is one; the ids of the passes themselves are strings.
    /// </summary>
    [Reference("BattlePass.MissionGroup@id")] public partial int MissionGroupId { get; }
    [Reference("BattlePass.RewardGroup@id")] public partial int RewardGroupId { get; }
    [Asset] public partial string? Image { get; }
}

[Row]
public sealed partial class MissionGroupNode
{
    [Key] public partial int Id { get; }
    public partial MissionNode[] MissionList { get; }
}

[Row]
public sealed partial class MissionNode
{
    [Key] public partial int TemplateId { get; }
    public partial EBattlePassMissionType MissionType { get; }
    public partial int Order { get; }
    [Asset] public partial string? Icon { get; }
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial int RewardPassExp { get; }
    public partial DayNode[] DayList { get; }
}

[Row]
public sealed partial class DayNode
{
    public partial int DayNumber { get; }
}

[Row]
public sealed partial class RewardGroupNode
{
    [Key] public partial int Id { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    [Key] public partial int Level { get; }
    public partial bool ShowReward { get; }
    public partial FreeRewardNode FreeRewardNode { get; }
    public partial PremiumRewardNode PremiumRewardNode { get; }
}

[Row]
public sealed partial class FreeRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class PremiumRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
