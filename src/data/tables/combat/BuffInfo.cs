/*
 * Describes buffs as rows with three child lists: stats, conditions and rules for duplicates. The
 * two small methods compare such a child with a buff that is already running: `Forbids` answers
 * for a condition, `Names` for a duplicate rule. Both only give a yes or no about one pair, so the
 * caller has to walk the lists and act on the answer.
 */
namespace DataCenter.BuffInfo;

/// <summary>Buffs: the stats that they change, their conditions, and what happens when another buff of the same kind comes.</summary>
[Table(152)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("BuffName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EBuffApplyType ApplyType { get; }
    public partial int ApplyTypeValue { get; }
    /// <summary>
    /// `Forbids` compares this enum's member name with text from the table, so renaming a member of
    /// the enum breaks conditions that name it.
    /// </summary>
    public partial EBuffType BuffType { get; }
    public partial int? ViewOrder { get; }
    public partial string? BuffIcon { get; }
    public partial EItemRarity? Rarity { get; }
    [Reference("ObjectEffectSet.Data@id")] public partial string? EffectSetId { get; }
    public partial bool ShowBuffTooltipStatInfo { get; }
    public partial StatDataNode[] StatDataList { get; }
    public partial ConditionNode[] ConditionList { get; }
    public partial DuplicateNode[] DuplicateList { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial string? StatValue { get; }
    public partial EStatReason StatReason { get; }
}

[Row]
public sealed partial class ConditionNode
{
    public partial EBuffConditionType ConditionType { get; }
    /// <summary>
    /// Its meaning depends on `ConditionType`: a buff type's name in any letter case, or a template
    /// id as plain digits. With id 1203 running, "1203" matches but "01203" does not; null matches
    /// nothing.
    /// </summary>
    public partial string? Param1 { get; }
    public partial string? Param2 { get; }

    /// <summary>Whether a buff with this condition can't be used while the buff `active` is running.</summary>
    public bool Forbids(DataNode active) =>
        ConditionType switch
        {
            EBuffConditionType.NoBuffType => active.BuffType.ToString().Equals(Param1, StringComparison.OrdinalIgnoreCase),
            EBuffConditionType.NoBuffId => Param1 == $"{active.TemplateId}",
            _ => false,
        };
}

[Row]
public sealed partial class DuplicateNode
{
    public partial EBuffDuplicateType DuplicateType { get; }
    /// <summary>
    /// Null never equals a running buff's type, so a rule with both targets null names no buff.
    /// With both set, one match is enough.
    /// </summary>
    public partial EBuffType? TargetBuffType { get; }
    [Reference("BuffInfo.Data@templateId")] public partial int? TargetBuffId { get; }
    public partial string? DuplicatePopupId { get; }

    /// <summary>Whether this rule is about the buff `active`.</summary>
    public bool Names(DataNode active) => TargetBuffType == active.BuffType || TargetBuffId == active.TemplateId;
}
