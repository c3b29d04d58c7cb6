/*
 * A commander's `BlessingId` leads here, and the rows of `CommanderBlessingLevel` point here by
 * the same id.
 */
namespace DataCenter.CommanderBlessing;

/// <summary>Blessings of commanders, each for a kind of building.</summary>
[Table(122)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("BlessingName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// The enum value also serves as the key of the building's row.
    /// </summary>
    [Reference("BuildingBasic.Data@id")] public partial EBuildingType DeployBuildingId { get; }
    [Asset] public partial string? Icon { get; }
}
