/*
 * Holds the point icons common to the gifts, then the gifts themselves, each with an Id and a
 * numeric TemplateId. A gift joins one fixed reward, counted in points, with a list of random
 * rewards, each of which has its own span of levels.
 */
namespace DataCenter.AllianceGift;

/// <summary>Gifts that the members of an alliance receive.</summary>
[Table(142)]
public sealed partial class Root
{
    public partial CommonNode CommonNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class CommonNode
{
    public partial string AllianceGiftPointIcon { get; }
    public partial string AllianceCrystalChestPointIcon { get; }
}

[Row, Texts("ItemName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string Icon { get; }
    public partial EAllianceGiftType AllianceGiftType { get; }
    public partial ConstantRewardNode ConstantRewardNode { get; }
    public partial RandomRewardNode[] RandomRewardList { get; }
}

[Row]
public sealed partial class ConstantRewardNode
{
    public partial int AllianceGiftPoint { get; }
    public partial int AllianceCrystalChestPoint { get; }
}

[Row]
public sealed partial class RandomRewardNode
{
    public partial int LevelMin { get; }
    public partial int LevelMax { get; }
    /// <summary>
    /// Type and id together name the thing given; the id alone does not tell its kind.
    /// </summary>
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
