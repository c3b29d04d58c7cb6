/*
 * Describes each civilization in one row keyed by `ECivilizationType`: images, commanders, stats
 * and the stuff to start with. Looks of buildings are not here but in `BuildingResource` and
 * `DecoResource`, which are looked up by the same enum.
 */
namespace DataCenter.CivilizationBasic;

/// <summary>The civilizations: their bonuses, their looks and what a change costs.</summary>
[Table(90)]
public sealed class Root : TableRoot<ECivilizationType, int, DataNode>;

[Row, Texts("CivilizationName", "CivilizationDesc", "CivilizationBuffName", "CivilizationBuffDesc")]
public sealed partial class DataNode
{
    [Key] public partial ECivilizationType Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// This and the other images may be null, so a view has to cope with a missing one.
    /// </summary>
    [Asset] public partial string? Icon { get; }
    [Asset] public partial string? BgImage { get; }
    [Asset] public partial string? ButtonImage { get; }
    [Asset] public partial string? ButtonImageOff { get; }
    [Asset] public partial string? VillageImgPath { get; }
    public partial int SortOrder { get; }
    public partial bool IsSelectable { get; }
    public partial bool IsDefault { get; }
    [Asset] public partial string? SmallIcon { get; }
    public partial CommanderNode CommanderNode { get; }
    public partial StatNode[] StatList { get; }
    public partial StartStuffNode[] StartStuffList { get; }
    /// <summary>
    /// Null where there is no recommendation for beginners; its `Path` can be null as well, so
    /// check both.
    /// </summary>
    public partial BeginnerRecommendNode? BeginnerRecommendNode { get; }
}

[Row]
public sealed partial class CommanderNode
{
    public partial string ShowcaseId { get; }
    /// <summary>
    /// A separate id from `ShowcaseId`, so the commander on show need not be the one the player
    /// starts with.
    /// </summary>
    public partial string StarterId { get; }
}

[Row]
public sealed partial class StatNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    /// <summary>
    /// Text that has to be parsed, in the same form as the stats of `BuildingLevel` and
    /// `ResearchLevel`.
    /// </summary>
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
}

[Row]
public sealed partial class StartStuffNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class BeginnerRecommendNode
{
    public partial ERecommendType Type { get; }
    [Asset] public partial string? Path { get; }
}
