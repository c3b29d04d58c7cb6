namespace DataCenter.FieldObjectRaidBoss;

/// Bosses that a kingdom fights together.
[Table(187)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ERaidBossType RaidBossType { get; private set; }
    [Reference("TroopPreset.Data@id")] public string TroopPresetId { get; private set; }
    public string AppearanceType { get; private set; }
    public bool IsHPReset { get; private set; }
    public int RaidBossCombatStuffAreaRadius { get; private set; }
    public DisplayRewardNode[] DisplayRewardList { get; private set; }
    public AttackAnimationNode[] AttackAnimationList { get; private set; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    public int Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class AttackAnimationNode
{
    [Capital] public string AnimationName { get; private set; }
    [Capital] public int Prob { get; private set; }
}
