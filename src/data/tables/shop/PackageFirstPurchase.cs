/*
 * Connects a package with three conditions and a list of rewards. Each condition has its own
 * TemplateId, AttainmentId and GoalAmount, so progress has to be looked up separately for
 * refundable purchases, unrefundable purchases and the opening of the goods.
 */
namespace DataCenter.PackageFirstPurchase;

/// <summary>The gift for a player's first purchase.</summary>
[Table(146)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Package.Data@id")] public partial string PackageId { get; }
    /// <summary>
    /// None of the three nodes inside is nullable, so each row has to fill them all.
    /// </summary>
    public partial ConditionNode ConditionNode { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class ConditionNode
{
    public partial RefundablePurchaseNode RefundablePurchaseNode { get; }
    public partial UnrefundablePurchaseNode UnrefundablePurchaseNode { get; }
    public partial GoodsOpenNode GoodsOpenNode { get; }
}

[Row]
public sealed partial class RefundablePurchaseNode
{
    /// <summary>
    /// Identifies this condition, not the package row, whose own TemplateId is a different number
    /// space.
    /// </summary>
    public partial int TemplateId { get; }
    public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
}

[Row]
public sealed partial class UnrefundablePurchaseNode
{
    public partial int TemplateId { get; }
    public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
}

[Row]
public sealed partial class GoodsOpenNode
{
    public partial int TemplateId { get; }
    public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial int SortOrder { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    /// <summary>
    /// Concerns display, not the gift: a reward with false still belongs to RewardList.
    /// </summary>
    public partial bool ShowOnPage { get; }
}
