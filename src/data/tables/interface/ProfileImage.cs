namespace DataCenter.ProfileImage;

/// Portraits that a player can choose.
[Table(180)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Key] public int Index { get; private set; }
    [Asset] public string ImagePath { get; private set; }
    public int Order { get; private set; }
}
