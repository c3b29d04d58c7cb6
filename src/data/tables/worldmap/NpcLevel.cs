namespace DataCenter.NpcLevel;

/// Every level of every monster: its troop, its looks and what it may drop.
[Table(60)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(GroupId), nameof(Level)), Texts("NpcName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("NPC.Data@id")] public string GroupId { get; private set; }
    public int? Level { get; private set; }
    public int? Exp { get; private set; }
    [Reference("TroopPreset.Data@id")] public string TroopPreset { get; private set; }
    public bool IsUsefloatingUIIcon { get; private set; }
    [Asset] public string FloatingUIIconPath { get; private set; }
    public EAppearanceType AppearanceType { get; private set; }
    public string BannermanAnimationKey { get; private set; }
    public string TroopInfoString { get; private set; }
    public bool IsShowRageGauge { get; private set; }
    public HighlightEffectNode[] HighlightEffectList { get; private set; }
    public DisplayRewardNode[] DisplayRewardList { get; private set; }
}

[Row]
public sealed partial class HighlightEffectNode
{
    [Key] public EHighlightEffectType HighlightEffectType { get; private set; }
    public string EffectId { get; private set; }
    public bool IsLoop { get; private set; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    public int Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}
