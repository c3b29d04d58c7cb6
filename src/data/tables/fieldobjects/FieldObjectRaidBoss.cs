/*
 * Describes each boss by its type, display rewards and attack animations. Its troop is not written
 * out in the row, as it is for rally monsters, but named in TroopPreset, so bosses can share a
 * preset and a change there reaches them all.
 */
namespace DataCenter.FieldObjectRaidBoss;

/// <summary>Bosses that a kingdom fights together.</summary>
[Table(187)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ERaidBossType RaidBossType { get; }
    [Reference("TroopPreset.Data@id")] public partial string TroopPresetId { get; }
    public partial string AppearanceType { get; }
    public partial bool IsHPReset { get; }
    public partial int RaidBossCombatStuffAreaRadius { get; }
    public partial DisplayRewardNode[] DisplayRewardList { get; }
    public partial AttackAnimationNode[] AttackAnimationList { get; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    public partial int Index { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class AttackAnimationNode
{
    [Capital] public partial string AnimationName { get; }
    /// <summary>
    /// A whole number, not a fraction between 0 and 1; adding an animation changes the sum of the
    /// list.
    /// </summary>
    [Capital] public partial int Prob { get; }
}
