namespace DataCenter.BuildingTemple;

/// What each level of the temple opens; the temple's level is the city's.
[Table(16)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int Level { get; private set; }
    public EAge? Age { get; private set; }
    public string? BuffId { get; private set; }
    public OpenBuildingNode[] OpenBuildingList { get; private set; }
    public OpenDecoNode[] OpenDecoList { get; private set; }
}

[Row]
public sealed partial class OpenBuildingNode
{
    [Reference("BuildingBasic.Data@id")] public EBuildingType OpenBuildingId { get; private set; }
    public int OpenBuildingAmount { get; private set; }
}

[Row]
public sealed partial class OpenDecoNode
{
    [Reference("Decoration.Data@id")] public string OpenDecoId { get; private set; }
    public int OpenDecoAmount { get; private set; }
}
