/*
 * Links each fund to the package that sells it and lists the goals of the fund. A goal is an
 * Attainment counter with an amount, and it carries two separate reward lists.
 */
namespace DataCenter.GrowthFundQuest;

/// <summary>Growth funds: each goal that the player reaches brings a free reward, and a second one if the fund was bought.</summary>
[Table(149)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Package.Data@id")] public partial string PackageId { get; }
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial int UiLevel { get; }
    /// <summary>
    /// A list, so one goal can bring several free rewards or, if it is empty, none.
    /// </summary>
    public partial FreeRewardNode[] FreeRewardList { get; }
    public partial PremiumRewardNode[] PremiumRewardList { get; }
}

[Row]
public sealed partial class FreeRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    public partial string? CurrencyImage { get; }
}

[Row]
public sealed partial class PremiumRewardNode
{
    /// <summary>
    /// Repeats the fields of FreeRewardNode as a type of its own, so a field needed by both kinds
    /// of reward must be added twice.
    /// </summary>
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    public partial string? CurrencyImage { get; }
}
