namespace DataCenter.FieldObjectNavMesh;

/// Paths through the areas of each map, by size of the walker.
[Table(114)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int MapIndex { get; private set; }
    public AreaDataNode[] AreaDataList { get; private set; }
}

[Row]
public sealed partial class AreaDataNode
{
    [Key] public string AreaId { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string NavMeshMove { get; private set; }
    public NavMeshDataNode[] NavMeshDataList { get; private set; }
}

[Row]
public sealed partial class NavMeshDataNode
{
    [Key] public int Size { get; private set; }
    public string NavMeshBuild { get; private set; }
}
