/*
 * Ties progress of the city to the temple: each row lists the buildings and decorations that its
 * level opens, with amounts, and may name an age and a buff.
 */
namespace DataCenter.BuildingTemple;

/// <summary>What each level of the temple opens; the temple's level is the city's.</summary>
[Table(16)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int Level { get; }
    /// <summary>
    /// Null where the level names no age, so don't read it as the first age.
    /// </summary>
    public partial EAge? Age { get; }
    public partial string? BuffId { get; }
    public partial OpenBuildingNode[] OpenBuildingList { get; }
    public partial OpenDecoNode[] OpenDecoList { get; }
}

[Row]
public sealed partial class OpenBuildingNode
{
    [Reference("BuildingBasic.Data@id")] public partial EBuildingType OpenBuildingId { get; }
    /// <summary>
    /// An amount, not a flag, so a building can appear at several levels.
    /// </summary>
    public partial int OpenBuildingAmount { get; }
}

[Row]
public sealed partial class OpenDecoNode
{
    [Reference("Decoration.Data@id")] public partial string OpenDecoId { get; }
    public partial int OpenDecoAmount { get; }
}
