/*
 * A string id leads to a character's asset path and, where one is named, an animation.
 */
namespace DataCenter.UICharacterSpine;

/// <summary>Animated characters that windows show.</summary>
[Table(155)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial string? Animation { get; }
    [Asset] public partial string SpinePath { get; }
}
