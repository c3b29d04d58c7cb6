namespace DataCenter.TroopFormation;

/// How a troop stands on the map: rows of troopers by size, look and distance.
[Table(34)]
public sealed partial class Root
{
    public CommonNode CommonNode { get; private set; }
    public FormationNode[] FormationList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    public string? BannermanAnimationKey { get; private set; }
    public HugeTroopersNode[] HugeTroopersList { get; private set; }
    public TrooperExtensionRuleNode TrooperExtensionRuleNode { get; private set; }
    public MaxTrooperPerLineNode[] MaxTrooperPerLineList { get; private set; }
    public TrooperPositionNOrderNode[] TrooperPositionNOrderList { get; private set; }
    public RotationNode RotationNode { get; private set; }
}

[Row]
public sealed partial class HugeTroopersNode
{
    public EUnitAppearance UnitAppearance { get; private set; }
}

[Row]
public sealed partial class TrooperExtensionRuleNode
{
    public ELevelOfDetail ExtendedMaxLod { get; private set; }
    public float FadeTimeAtReduce { get; private set; }
}

[Row]
public sealed partial class MaxTrooperPerLineNode
{
    public ETroopFormationType FormationType { get; private set; }
    public EUnitAppearance UnitAppearance { get; private set; }
    public int TrooperCount { get; private set; }
}

[Row]
public sealed partial class TrooperPositionNOrderNode
{
    public EFormationUnit FormationUnit { get; private set; }
    public float ShiftX { get; private set; }
    public float ShiftY { get; private set; }
}

[Row]
public sealed partial class RotationNode
{
    public float CommanderSpeed { get; private set; }
    public float TrooperSpeed { get; private set; }
    public float DirectionInterval { get; private set; }
    public float SequenceInterval { get; private set; }
}

[Row]
public sealed partial class FormationNode
{
    public ETroopFormationType FormationType { get; private set; }
    public EUnitAppearance UnitAppearance { get; private set; }
    public int SoldierCount { get; private set; }
    public int TotalTrooperCount { get; private set; }
    public LineNode[] LineList { get; private set; }
}

[Row]
public sealed partial class LineNode
{
    public int TrooperCount { get; private set; }
}
