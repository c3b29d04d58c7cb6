namespace DataCenter.GrowthFundQuest;

/// Growth funds: rewards that a purchase unlocks goal by goal.
[Table(149)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Package.Data@id")] public string PackageId { get; private set; }
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public int UiLevel { get; private set; }
    public FreeRewardNode[] FreeRewardList { get; private set; }
    public PremiumRewardNode[] PremiumRewardList { get; private set; }
}

[Row]
public sealed partial class FreeRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public string? CurrencyImage { get; private set; }
}

[Row]
public sealed partial class PremiumRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public string? CurrencyImage { get; private set; }
}
