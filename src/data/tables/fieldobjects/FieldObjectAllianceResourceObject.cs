/*
 * Describes each kind of resource field by its asset, one earning with an amount, and a list of
 * bonus currencies. A row has no property for its name; the Texts attribute names it instead.
 */
namespace DataCenter.FieldObjectAllianceResourceObject;

/// <summary>Resource fields on the map that belong to an alliance when they lie in its territory.</summary>
[Table(66)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("AllianceResourceObjectName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EAllianceResourceObjectType AllianceResourceObjectType { get; }
    [Reference("FieldObjectAsset.Data@id")] public partial string AssetId { get; }
    public partial TerritoryEarningDataNode TerritoryEarningDataNode { get; }
    public partial TerritoryBonusCurrencyDataNode[] TerritoryBonusCurrencyDataList { get; }
}

[Row]
public sealed partial class TerritoryEarningDataNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    /// <summary>
    /// An int, while the stuff amounts of the event tables are long.
    /// </summary>
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class TerritoryBonusCurrencyDataNode
{
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// Names the currency only; the size of the bonus is not in this table.
    /// </summary>
    public partial string StuffId { get; }
}
