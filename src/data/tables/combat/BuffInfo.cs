namespace DataCenter.BuffInfo;

/// Buffs: stats they change, conditions, and what happens to a second one.
[Table(152)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("BuffName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EBuffApplyType ApplyType { get; private set; }
    public int ApplyTypeValue { get; private set; }
    public EBuffType BuffType { get; private set; }
    public int? ViewOrder { get; private set; }
    public string? BuffIcon { get; private set; }
    public EItemRarity? Rarity { get; private set; }
    [Reference("ObjectEffectSet.Data@id")] public string? EffectSetId { get; private set; }
    public bool ShowBuffTooltipStatInfo { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
    public ConditionNode[] ConditionList { get; private set; }
    public DuplicateNode[] DuplicateList { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public string? StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
}

[Row]
public sealed partial class ConditionNode
{
    public EBuffConditionType ConditionType { get; private set; }
    public string? Param1 { get; private set; }
    public string? Param2 { get; private set; }
}

[Row]
public sealed partial class DuplicateNode
{
    public EBuffDuplicateType DuplicateType { get; private set; }
    public EBuffType? TargetBuffType { get; private set; }
    [Reference("BuffInfo.Data@templateId")] public int? TargetBuffId { get; private set; }
    public string? DuplicatePopupId { get; private set; }
}
