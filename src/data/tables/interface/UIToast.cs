namespace DataCenter.UIToast;

/// <summary>Short messages: template, place, how long they stay and what happens to a second one.</summary>
[Table(57)]
public sealed class Root : TableRoot<string, DataNode>;

[Row, Texts("UIToastText")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string Template { get; }
    public partial EToastPosition Position { get; }
    public partial EToastSize Size { get; }
    [Asset] public partial string? IconPath { get; }
    public partial bool IsUnique { get; }
    public partial EToastDuplicateType DuplicateType { get; }
    public partial bool IsTouchExit { get; }
    public partial bool SceneChangeClose { get; }
    public partial float LifeTime { get; }
}
