namespace DataCenter.Soldier;

/// Kinds of soldiers: strength, speed, training and healing.
[Table(35)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("UnitName", "UnitDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EUnitCategory UnitCategory { get; private set; }
    public EUnitAppearance UnitAppearance { get; private set; }
    public int UnitTier { get; private set; }
    public int AttackPower { get; private set; }
    public int DefensePower { get; private set; }
    public int HealthPower { get; private set; }
    public float MoveSpeed { get; private set; }
    public int ResourceLoad { get; private set; }
    public int GodPower { get; private set; }
    public int TrainingTime { get; private set; }
    public int HospitalTime { get; private set; }
    public string FacePortraitPath { get; private set; }
    public string? TrainingCharacter { get; private set; }
    public string AnimationKey { get; private set; }
    public bool IsTrainable { get; private set; }
    public TrainingCostNode[] TrainingCostList { get; private set; }
    public HospitalCostNode[] HospitalCostList { get; private set; }
    public TrainingConditionNode[] TrainingConditionList { get; private set; }
}

[Row]
public sealed partial class TrainingCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class HospitalCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class TrainingConditionNode
{
    public ETrainingConditionType ConditionType { get; private set; }
    public string ConditionLevelId { get; private set; }
}
