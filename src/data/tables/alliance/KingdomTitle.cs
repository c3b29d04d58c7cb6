namespace DataCenter.KingdomTitle;

/// Titles of the kingdom: who appoints them, what they cost, what they do to their bearer.
[Table(28)]
public sealed partial class Root
{
    public AuthorityDataNode[] AuthorityDataList { get; private set; }
    public K1AppointCostNode K1AppointCostNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class AuthorityDataNode
{
    [Key] public EKingdomTitleTier KingdomTitleTier { get; private set; }
    public AppointAndRemoveNode[] AppointAndRemoveList { get; private set; }
}

[Row]
public sealed partial class AppointAndRemoveNode
{
    public EKingdomTitleTier Tier { get; private set; }
}

[Row]
public sealed partial class K1AppointCostNode
{
    public int AppointLimit { get; private set; }
    public CostSettingNode[] CostSettingList { get; private set; }
}

[Row]
public sealed partial class CostSettingNode
{
    public int AppointCount { get; private set; }
    public int AppointGemCost { get; private set; }
}

[Row, Texts("KingdomTitleName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EKingdomTitleTier KingdomTitleTier { get; private set; }
    public int? AppointCoolTime { get; private set; }
    public string? Category { get; private set; }
    public int? CategorySortOrder { get; private set; }
    public BuffListNode[] BuffListList { get; private set; }
}

[Row]
public sealed partial class BuffListNode
{
    [Reference("BuffInfo.Data@id")] public string BuffInfoId { get; private set; }
    [Reference("KingdomTitle.Data@id")] public string? NotApplyIfTitleApponted { get; private set; }
}
