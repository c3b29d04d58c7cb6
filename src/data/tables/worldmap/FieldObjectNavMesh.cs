namespace DataCenter.FieldObjectNavMesh;

/// <summary>The navigation meshes for each area of a map, by the size of what moves there.</summary>
[Table(114)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int MapIndex { get; }
    public partial AreaDataNode[] AreaDataList { get; }
}

[Row]
public sealed partial class AreaDataNode
{
    [Key] public partial string AreaId { get; }
    [Index] public partial int TemplateId { get; }
    public partial string NavMeshMove { get; }
    public partial NavMeshDataNode[] NavMeshDataList { get; }
}

[Row]
public sealed partial class NavMeshDataNode
{
    [Key] public partial int Size { get; }
    public partial string NavMeshBuild { get; }
}
