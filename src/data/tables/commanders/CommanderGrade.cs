/*
 * `CommanderStats` looks up one row by rarity and grade and keeps it, to tell how many soldiers
 * the grade adds and whether the commander may lead a second one. Without a matching row the
 * answers are 0 and false.
 */
namespace DataCenter.CommanderGrade;

/// <summary>Grades of commanders by rarity: the level they need, their price, the troops they may lead.</summary>
[Table(23)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(Rarity), nameof(Grade)), Texts("GradeName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial ERarityType Rarity { get; }
    public partial int Grade { get; }
    public partial int NeedLevel { get; }
    public partial int GetAbilityPoint { get; }
    public partial bool SubCommanderPossible { get; }
    /// <summary>
    /// Null where the grade has no price.
    /// </summary>
    public partial GradeUpCostNode? GradeUpCostNode { get; }
    /// <summary>
    /// Used when the commander heads the troop. `GetGradeTroops` takes the value as a number of
    /// soldiers without looking at `StatId`, so another kind of stat here would still be counted as
    /// soldiers.
    /// </summary>
    public partial MainStatDataNode MainStatDataNode { get; }
    /// <summary>
    /// The same for a commander who goes as second.
    /// </summary>
    public partial SubStatDataNode SubStatDataNode { get; }
}

[Row]
public sealed partial class GradeUpCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class MainStatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial string StatValue { get; }
    public partial EStatRange StatRange { get; }
    public partial EStatReason StatReason { get; }
}

[Row]
public sealed partial class SubStatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial string StatValue { get; }
    public partial EStatRange StatRange { get; }
    public partial EStatReason StatReason { get; }
}
