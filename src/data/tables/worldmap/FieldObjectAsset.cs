/*
 * Maps an object's string id to its icons and assets, with a nested list of drawings that vary by
 * theme.
 */
namespace DataCenter.FieldObjectAsset;

/// <summary>The drawings of map objects, for each theme of the land.</summary>
[Table(56)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string? UiIcon { get; }
    [Asset] public partial string? UiAsset { get; }
    [Asset] public partial string? BuildBuildingAsset { get; }
    [Asset] public partial string? BaseAsset { get; }
    public partial ObjectResourceNode[] ObjectResourceList { get; }
}

[Row]
public sealed partial class ObjectResourceNode
{
    [Key] public partial ThemeType Type { get; }
    /// <summary>
    /// Can be null even when the theme has an entry, so finding the theme does not guarantee a
    /// path.
    /// </summary>
    [Asset] public partial string? ObjectResourcePath { get; }
}
