/*
 * Describes a package by its goods and a set of optional nodes, where a null node means that the
 * aspect doesn't apply. PackageRules reads the time and limit nodes to decide whether a package is
 * open or sold out. Other shop tables point here with "Package.Data@id", which stands for this
 * namespace, DataNode and Id.
 */
namespace DataCenter.Package;

/// <summary>Everything that is sold for money: contents, conditions and limits.</summary>
[Table(134)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("PackageName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string ProductId { get; }
    public partial EPackageType PackageType { get; }
    /// <summary>
    /// Null makes PackageRules.IsInTerm return true at any time.
    /// </summary>
    public partial AvailableTimeNode? AvailableTimeNode { get; }
    public partial AvailableConditionNode? AvailableConditionNode { get; }
    public partial PackagePurchaseLimitNode? PackagePurchaseLimitNode { get; }
    public partial GoodsNode[] GoodsList { get; }
    public partial SubscriptionNode? SubscriptionNode { get; }
    public partial PremiumRegisterNode? PremiumRegisterNode { get; }
    public partial EventNode? EventNode { get; }
}

[Row]
public sealed partial class AvailableTimeNode
{
    public partial EPackageTimeType TimeType { get; }
    /// <summary>
    /// Under DateTime this is parsed as UTC unless it has an offset, under ServerTime as whole
    /// seconds. Both ends are inclusive, and an End without a time of day means 00:00, so nearly
    /// all of that day is already outside.
    /// </summary>
    public partial string Start { get; }
    public partial string End { get; }
}

[Row]
public sealed partial class AvailableConditionNode
{
    public partial int VipLevel { get; }
    public partial StepUpPackageNode? StepUpPackageNode { get; }
}

[Row]
public sealed partial class StepUpPackageNode
{
    /// <summary>
    /// The chain is linked both ways: putting a package between two others means setting both links
    /// in it, the next link of the first and the previous link of the last.
    /// </summary>
    [Reference("Package.Data@id")] public partial string? PreviousPackageId { get; }
    [Reference("Package.Data@id")] public partial string? NextPackageId { get; }
}

[Row]
public sealed partial class PackagePurchaseLimitNode
{
    public partial EPackagePurchaseLimitType LimitType { get; }
    /// <summary>
    /// Null and 0 both count as 1 in PackageRules.IsSoldOut, so neither makes a package unlimited;
    /// a LimitType of None does.
    /// </summary>
    public partial int? LimitAmount { get; }
}

[Row]
public sealed partial class GoodsNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    public partial EPackageConditionType? ConditionType { get; }
}

[Row]
public sealed partial class SubscriptionNode
{
    [Reference("PackageSubscription.Data@id")] public partial string SubscriptionId { get; }
}

[Row]
public sealed partial class PremiumRegisterNode
{
    public partial EPremiumRegisterType RegisterType { get; }
}

[Row]
public sealed partial class EventNode
{
    public partial string EventId { get; }
}
