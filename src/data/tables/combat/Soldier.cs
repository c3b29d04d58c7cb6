/*
 * Holds the base numbers from which other rules reckon. `FightRules` weighs the powers,
 * `TrainingOrder` uses the training times, costs and conditions, and `CureOrder` the hospital
 * times and costs.
 */
namespace DataCenter.Soldier;

/// <summary>Kinds of soldiers: strength, speed, training and healing.</summary>
[Table(35)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("UnitName", "UnitDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EUnitCategory UnitCategory { get; }
    public partial EUnitAppearance UnitAppearance { get; }
    public partial int UnitTier { get; }
    public partial int AttackPower { get; }
    /// <summary>
    /// Counts the same as health before bonuses: 10 soldiers with defence 5 and health 7 have a
    /// toughness of 120.
    /// </summary>
    public partial int DefensePower { get; }
    public partial int HealthPower { get; }
    public partial float MoveSpeed { get; }
    public partial int ResourceLoad { get; }
    public partial int GodPower { get; }
    /// <summary>
    /// An upgrade takes the difference between tiers, at least 1 for each soldier: 10 soldiers from
    /// 30 to 50 need 200 before the formula.
    /// </summary>
    public partial int TrainingTime { get; }
    /// <summary>
    /// Seconds for one soldier, multiplied by the number of wounded before the formula and the
    /// minimum apply.
    /// </summary>
    public partial int HospitalTime { get; }
    public partial string FacePortraitPath { get; }
    public partial string? TrainingCharacter { get; }
    public partial string AnimationKey { get; }
    public partial bool IsTrainable { get; }
    public partial TrainingCostNode[] TrainingCostList { get; }
    public partial HospitalCostNode[] HospitalCostList { get; }
    /// <summary>
    /// Order matters: `TrainingOrder.NeedsOf` returns every building condition but only the first
    /// research condition.
    /// </summary>
    public partial TrainingConditionNode[] TrainingConditionList { get; }
}

[Row]
public sealed partial class TrainingCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class HospitalCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class TrainingConditionNode
{
    public partial ETrainingConditionType ConditionType { get; }
    public partial string ConditionLevelId { get; }
}
