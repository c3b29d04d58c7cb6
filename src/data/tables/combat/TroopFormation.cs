/*
 * Splits the arrangement into rules common to all troops and a list of formations. The common node
 * holds line limits, shifts, rotation speeds and the rule for extension by level of detail. A
 * formation is described by its type, the appearance of its soldiers and a soldier count, and
 * lists its figures line by line.
 */
namespace DataCenter.TroopFormation;

/// <summary>
/// How the figures of a troop are arranged on the map, by the troop's size, its kind of soldiers and the camera's distance.
/// </summary>
[Table(34)]
public sealed partial class Root
{
    public partial CommonNode CommonNode { get; }
    public partial FormationNode[] FormationList { get; }
}

[Row]
public sealed partial class CommonNode
{
    public partial string? BannermanAnimationKey { get; }
    public partial HugeTroopersNode[] HugeTroopersList { get; }
    public partial TrooperExtensionRuleNode TrooperExtensionRuleNode { get; }
    /// <summary>
    /// Limits are given for a pair of formation type and unit appearance, the same pair that
    /// describes a `FormationNode`, so a new pair there may need a row here too.
    /// </summary>
    public partial MaxTrooperPerLineNode[] MaxTrooperPerLineList { get; }
    public partial TrooperPositionNOrderNode[] TrooperPositionNOrderList { get; }
    public partial RotationNode RotationNode { get; }
}

[Row]
public sealed partial class HugeTroopersNode
{
    public partial EUnitAppearance UnitAppearance { get; }
}

[Row]
public sealed partial class TrooperExtensionRuleNode
{
    public partial ELevelOfDetail ExtendedMaxLod { get; }
    public partial float FadeTimeAtReduce { get; }
}

[Row]
public sealed partial class MaxTrooperPerLineNode
{
    public partial ETroopFormationType FormationType { get; }
    public partial EUnitAppearance UnitAppearance { get; }
    public partial int TrooperCount { get; }
}

[Row]
public sealed partial class TrooperPositionNOrderNode
{
    public partial EFormationUnit FormationUnit { get; }
    public partial float ShiftX { get; }
    public partial float ShiftY { get; }
}

[Row]
public sealed partial class RotationNode
{
    public partial float CommanderSpeed { get; }
    public partial float TrooperSpeed { get; }
    public partial float DirectionInterval { get; }
    public partial float SequenceInterval { get; }
}

[Row]
public sealed partial class FormationNode
{
    public partial ETroopFormationType FormationType { get; }
    public partial EUnitAppearance UnitAppearance { get; }
    /// <summary>
    /// Counts soldiers, while `TotalTrooperCount` and the lines count the figures that stand for
    /// them; don't mix the two units.
    /// </summary>
    public partial int SoldierCount { get; }
    public partial int TotalTrooperCount { get; }
    /// <summary>
    /// One entry for each line, so the length of the list is the number of lines, and lines may
    /// differ in size.
    /// </summary>
    public partial LineNode[] LineList { get; }
}

[Row]
public sealed partial class LineNode
{
    public partial int TrooperCount { get; }
}
