/*
 * Gives each kind of building one row with its limits, its flags and its order in lists. The key
 * is `EBuildingType` itself, so tables such as `BuildingLevel`, `BuildingResource` and
 * `BuildingTemple` refer to a building by enum member. What changes with level or look is kept in
 * those tables, not here.
 */
namespace DataCenter.BuildingBasic;

/// <summary>Kinds of buildings: size on the city's grid, how many there may be, what they open.</summary>
[Table(11)]
public sealed class Root : TableRoot<EBuildingType, int, DataNode>;

[Row, Texts("BuildingName", "BuildingDesc", "BuildingDetailDesc")]
public sealed partial class DataNode
{
    [Key] public partial EBuildingType Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EBuildingCategory Category { get; }
    /// <summary>
    /// One number serves both directions, so the footprint is a square.
    /// </summary>
    public partial int Size { get; }
    public partial int MaxAmount { get; }
    /// <summary>
    /// Null means that no place in the order is given, so sorting has to allow for it.
    /// </summary>
    public partial int? DisplayOrder { get; }
    public partial int? RecommendOrder { get; }
    public partial bool NeedBuildLine { get; }
    public partial bool IsUpgradable { get; }
    public partial bool IsSpecial { get; }
    public partial bool IsMovable { get; }
    public partial bool IsChainable { get; }
    public partial bool IsRemovable { get; }
    public partial bool IsRemoveConfirm { get; }
    public partial bool IsDeployable { get; }
    public partial bool IsShowNextAgeEffect { get; }
    public partial DeployDataNode[] DeployDataList { get; }
}

[Row]
public sealed partial class DeployDataNode
{
    public partial int CommanderPriority { get; }
    /// <summary>
    /// A building can list several commanders, each with its `CommanderPriority`.
    /// </summary>
    [Reference("CommanderBasic.Data@id")] public partial string CommanderId { get; }
}
