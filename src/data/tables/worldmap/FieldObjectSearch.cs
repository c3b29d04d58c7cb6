namespace DataCenter.FieldObjectSearch;

/// What the map search can find.
[Table(85)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
    public UINode[] UIList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EFieldObjectType ObjectType { get; private set; }
    public string DetailType { get; private set; }
    public int Level { get; private set; }
    public EWorldType? WorldType { get; private set; }
    public int? Season { get; private set; }
}

[Row]
public sealed partial class UINode
{
    public EFieldObjectType ObjectType { get; private set; }
    public EFieldSearchType DetailType { get; private set; }
    public EWorldType WorldType { get; private set; }
    public int? Season { get; private set; }
    public string StringName { get; private set; }
    public string StringDesc { get; private set; }
    [Asset] public string Image { get; private set; }
}
