namespace DataCenter.UIToast;

/// Short messages: template, place, how long they stay and what happens to a second one.
[Table(57)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("UIToastText")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string Template { get; private set; }
    public EToastPosition Position { get; private set; }
    public EToastSize Size { get; private set; }
    [Asset] public string? IconPath { get; private set; }
    public bool IsUnique { get; private set; }
    public EToastDuplicateType DuplicateType { get; private set; }
    public bool IsTouchExit { get; private set; }
    public bool SceneChangeClose { get; private set; }
    public float LifeTime { get; private set; }
}
