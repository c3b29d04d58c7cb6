/*
 * Combines three things: which tiers each tier has authority over, what appointing costs in gems,
 * and the titles with their buffs. `KingdomTitleTier` links a title to its row in
 * `AuthorityDataList`.
 */
namespace DataCenter.KingdomTitle;

/// <summary>Titles of the kingdom: who appoints them, what they cost, what they do to their bearer.</summary>
[Table(28)]
public sealed partial class Root
{
    public partial AuthorityDataNode[] AuthorityDataList { get; }
    public partial K1AppointCostNode K1AppointCostNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class AuthorityDataNode
{
    [Key] public partial EKingdomTitleTier KingdomTitleTier { get; }
    /// <summary>
    /// The tiers that the holder's tier may act on. One list serves both appointing and removing,
    /// so the two rights can't differ.
    /// </summary>
    public partial AppointAndRemoveNode[] AppointAndRemoveList { get; }
}

[Row]
public sealed partial class AppointAndRemoveNode
{
    public partial EKingdomTitleTier Tier { get; }
}

[Row]
public sealed partial class K1AppointCostNode
{
    public partial int AppointLimit { get; }
    public partial CostSettingNode[] CostSettingList { get; }
}

[Row]
public sealed partial class CostSettingNode
{
    /// <summary>
    /// Ties a number of appointments to its price in gems; the price is listed step by step, not
    /// reckoned by a formula.
    /// </summary>
    public partial int AppointCount { get; }
    public partial int AppointGemCost { get; }
}

[Row, Texts("KingdomTitleName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EKingdomTitleTier KingdomTitleTier { get; }
    /// <summary>
    /// Null on a title without a cooldown of its own, which is not the same as a zero.
    /// </summary>
    public partial int? AppointCoolTime { get; }
    public partial string? Category { get; }
    public partial int? CategorySortOrder { get; }
    public partial BuffListNode[] BuffListList { get; }
}

[Row]
public sealed partial class BuffListNode
{
    [Reference("BuffInfo.Data@id")] public partial string BuffInfoId { get; }
    /// <summary>
    /// The id of a title in this same table. Null leaves the buff without such an exception.
    /// </summary>
    [Reference("KingdomTitle.Data@id")] public partial string? NotApplyIfTitleApponted { get; }
}
