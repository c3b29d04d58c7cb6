namespace DataCenter.FieldObjectAsset;

/// The look of map objects, by theme of the land.
[Table(56)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string? UiIcon { get; private set; }
    [Asset] public string? UiAsset { get; private set; }
    [Asset] public string? BuildBuildingAsset { get; private set; }
    [Asset] public string? BaseAsset { get; private set; }
    public ObjectResourceNode[] ObjectResourceList { get; private set; }
}

[Row]
public sealed partial class ObjectResourceNode
{
    [Key] public ThemeType Type { get; private set; }
    [Asset] public string? ObjectResourcePath { get; private set; }
}
