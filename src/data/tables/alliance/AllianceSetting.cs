/*
 * Holds four separate prices, a list of skills and a list of general settings.
 * `AllianceSettingCustomLoader` copies the `Id` and `Value` of each general setting into a table
 * keyed by `EAllianceSetting`, and rules such as `TerritoryRules` ask that loader instead of
 * searching the list.
 */
namespace DataCenter.AllianceSetting;

/// <summary>What it costs to found an alliance or change its name or looks, and a number for each member of `EAllianceSetting`.</summary>
[Table(86)]
public sealed partial class Root
{
    public partial CreateCostNode CreateCostNode { get; }
    public partial InitialChangeCostNode InitialChangeCostNode { get; }
    public partial NameChangeCostNode NameChangeCostNode { get; }
    public partial CustomizeCostNode CustomizeCostNode { get; }
    public partial SkillDataNode[] SkillDataList { get; }
    public partial GeneralSettingNode[] GeneralSettingList { get; }
}

[Row]
public sealed partial class CreateCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class InitialChangeCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class NameChangeCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class CustomizeCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class SkillDataNode
{
    [Reference("SkillCore.Data@id")] public partial string SkillId { get; }
}

[Row]
public sealed partial class GeneralSettingNode
{
    /// <summary>
    /// The loader passes this text on to stand for a member of `EAllianceSetting`, so a change of
    /// name concerns both the data and the enum.
    /// </summary>
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// The unit depends on the row. `TerritoryRules` takes `TerritoryBonusCurrencyKeepTime` as
    /// milliseconds, so 7,200,000 counts as 2 hours, and `TerritoryBonusCurrencyGetRate` as per
    /// cent.
    /// </summary>
    public partial int Value { get; }
}
