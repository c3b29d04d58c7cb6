/*
 * Finds a portrait by Index, which is the key, or by the second number TemplateId; the text Id is
 * neither of the two here.
 */
namespace DataCenter.ProfileImage;

/// <summary>Portraits that a player can choose.</summary>
[Table(180)]
public sealed class Root : TableRoot<int, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Key] public partial int Index { get; }
    [Asset] public partial string ImagePath { get; }
    public partial int Order { get; }
}
