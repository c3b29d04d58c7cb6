/*
 * `CommanderStats` finds the row by rarity and level; a missing row counts as no troops and no
 * power.
 */
namespace DataCenter.CommanderLevel;

/// <summary>Levels of commanders by rarity: experience, power and stats.</summary>
[Table(22)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(Rarity), nameof(Level))]
public sealed partial class DataNode
{
    public partial ERarityType Rarity { get; }
    public partial int Level { get; }
    public partial int? AccumulatedExp { get; }
    public partial int NeedGrade { get; }
    /// <summary>
    /// Only the present level's row is read, so the power of lower levels isn't added to it.
    /// </summary>
    public partial int GodPower { get; }
    public partial int GetAbilityPoint { get; }
    public partial int RequiredExp { get; }
    /// <summary>
    /// For troops, only stats whose `Stat` row is of type `Troops` count, and each is cut to a
    /// whole number before adding: 10.6 and 10.6 give 20.
    /// </summary>
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
}
