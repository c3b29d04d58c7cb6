/*
 * Holds two separate lists for the map search: DataList has the objects that can be found, by
 * type, detail and level, and UIList has the names, descriptions and images to show for them.
 */
namespace DataCenter.FieldObjectSearch;

/// <summary>What the map search can find.</summary>
[Table(85)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
    public partial UINode[] UIList { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EFieldObjectType ObjectType { get; }
    public partial string DetailType { get; }
    public partial int Level { get; }
    /// <summary>
    /// Can be null here but not in UINode, so code that matches the two lists must decide what null
    /// stands for.
    /// </summary>
    public partial EWorldType? WorldType { get; }
    public partial int? Season { get; }
}

[Row]
public sealed partial class UINode
{
    public partial EFieldObjectType ObjectType { get; }
    /// <summary>
    /// An enum here but a string in DataNode, so the two need a conversion before they can be
    /// compared.
    /// </summary>
    public partial EFieldSearchType DetailType { get; }
    public partial EWorldType WorldType { get; }
    public partial int? Season { get; }
    public partial string StringName { get; }
    public partial string StringDesc { get; }
    [Asset] public partial string Image { get; }
}
