namespace DataCenter.FieldObjectAllianceResourceObject;

/// Resource sites that an alliance's territory takes in.
[Table(66)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("AllianceResourceObjectName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EAllianceResourceObjectType AllianceResourceObjectType { get; private set; }
    [Reference("FieldObjectAsset.Data@id")] public string AssetId { get; private set; }
    public TerritoryEarningDataNode TerritoryEarningDataNode { get; private set; }
    public TerritoryBonusCurrencyDataNode[] TerritoryBonusCurrencyDataList { get; private set; }
}

[Row]
public sealed partial class TerritoryEarningDataNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class TerritoryBonusCurrencyDataNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
}
