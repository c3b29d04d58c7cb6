/*
 * Holds the term and goods of a subscription; a package reaches its row through
 * SubscriptionNode.SubscriptionId, so the price and purchase limit stay in Package.
 */
namespace DataCenter.PackageSubscription;

/// <summary>Subscriptions: how long they last and what each day brings.</summary>
[Table(150)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int AddDay { get; }
    public partial GoodsNode[] GoodsList { get; }
}

[Row]
public sealed partial class GoodsNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    /// <summary>
    /// Null for goods that carry no condition, so handle that case before switching on the type.
    /// </summary>
    public partial EPackageConditionType? ConditionType { get; }
}
