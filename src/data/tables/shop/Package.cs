namespace DataCenter.Package;

/// Everything that can be bought in the shop: contents, conditions and limits.
[Table(134)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("PackageName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string ProductId { get; private set; }
    public EPackageType PackageType { get; private set; }
    public AvailableTimeNode AvailableTimeNode { get; private set; }
    public AvailableConditionNode AvailableConditionNode { get; private set; }
    public PackagePurchaseLimitNode PackagePurchaseLimitNode { get; private set; }
    public GoodsNode[] GoodsList { get; private set; }
    public SubscriptionNode SubscriptionNode { get; private set; }
    public PremiumRegisterNode PremiumRegisterNode { get; private set; }
    public EventNode EventNode { get; private set; }
}

[Row]
public sealed partial class AvailableTimeNode
{
    public EPackageTimeType TimeType { get; private set; }
    public string Start { get; private set; }
    public string End { get; private set; }
}

[Row]
public sealed partial class AvailableConditionNode
{
    public int VipLevel { get; private set; }
    public StepUpPackageNode StepUpPackageNode { get; private set; }
}

[Row]
public sealed partial class StepUpPackageNode
{
    [Reference("Package.Data@id")] public string? PreviousPackageId { get; private set; }
    [Reference("Package.Data@id")] public string? NextPackageId { get; private set; }
}

[Row]
public sealed partial class PackagePurchaseLimitNode
{
    public EPackagePurchaseLimitType LimitType { get; private set; }
    public int? LimitAmount { get; private set; }
}

[Row]
public sealed partial class GoodsNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public EPackageConditionType? ConditionType { get; private set; }
}

[Row]
public sealed partial class SubscriptionNode
{
    [Reference("PackageSubscription.Data@id")] public string SubscriptionId { get; private set; }
}

[Row]
public sealed partial class PremiumRegisterNode
{
    public EPremiumRegisterType RegisterType { get; private set; }
}

[Row]
public sealed partial class EventNode
{
    public string EventId { get; private set; }
}
