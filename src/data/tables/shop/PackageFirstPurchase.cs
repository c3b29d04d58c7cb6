namespace DataCenter.PackageFirstPurchase;

/// Offers for the first purchases.
[Table(146)]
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
    public ConditionNode ConditionNode { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class ConditionNode
{
    public RefundablePurchaseNode RefundablePurchaseNode { get; private set; }
    public UnrefundablePurchaseNode UnrefundablePurchaseNode { get; private set; }
    public GoodsOpenNode GoodsOpenNode { get; private set; }
}

[Row]
public sealed partial class RefundablePurchaseNode
{
    public int TemplateId { get; private set; }
    public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
}

[Row]
public sealed partial class UnrefundablePurchaseNode
{
    public int TemplateId { get; private set; }
    public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
}

[Row]
public sealed partial class GoodsOpenNode
{
    public int TemplateId { get; private set; }
    public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public int SortOrder { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public bool ShowOnPage { get; private set; }
}
