namespace DataCenter.CommanderBlessing;

/// Blessings of commanders, each for a kind of building.
[Table(122)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("BlessingName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("BuildingBasic.Data@id")] public EBuildingType DeployBuildingId { get; private set; }
    [Asset] public string? Icon { get; private set; }
}
