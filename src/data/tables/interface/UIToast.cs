namespace DataCenter.UIToast;

/// <summary>
/// Short messages on the screen: their templates, positions and times, and what happens when the same message comes again.
/// </summary>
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
