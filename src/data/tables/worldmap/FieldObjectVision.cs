namespace DataCenter.FieldObjectVision;

/// How far map objects see through the fog.
[Table(93)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EFieldObjectType FieldObjectType { get; private set; }
    public SubTypeInfoNode[] SubTypeInfoList { get; private set; }
}

[Row]
public sealed partial class SubTypeInfoNode
{
    public string? SubType { get; private set; }
    public int VisionRange { get; private set; }
    public int DiscoveryTerritorySize { get; private set; }
}
