/*
 * Splits the shop into five lists under Root. A merchant in DataList names its stock by GoodsId,
 * which leads to a GoodsInfoNode and from there to the goods with their prices. The lists for
 * bonus appearances, resets and slots stand apart: no field of a merchant refers to them, so they
 * hold for the shop as a whole.
 */
namespace DataCenter.BuildingSpecialShop;

/// <summary>
/// The travelling merchants: when each of them comes, their goods, and the price of an exchange of the goods for new ones.
/// </summary>
[Table(17)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
    public partial GoodsInfoNode[] GoodsInfoList { get; }
    public partial BonusAppearanceNode[] BonusAppearanceList { get; }
    public partial ResetInfoNode[] ResetInfoList { get; }
    public partial SlotInfoNode[] SlotInfoList { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string BallonFramePath { get; }
    public partial string BallonImagePath { get; }
    public partial string UiFramePath { get; }
    public partial string UiImagePath { get; }
    public partial int Order { get; }
    /// <summary>
    /// A number separate from the length of GoodsList, so a change to the stock doesn't change it.
    /// </summary>
    public partial int GoodsCount { get; }
    /// <summary>
    /// Several merchants may name the same GoodsInfoNode, in which case an edit to its goods
    /// reaches all of them.
    /// </summary>
    [Reference("BuildingSpecialShop.GoodsInfo@id")] public partial string GoodsId { get; }
    public partial int AppearVip { get; }
    public partial int AppearTempleLevel { get; }
}

[Row]
public sealed partial class GoodsInfoNode
{
    [Key] public partial string Id { get; }
    public partial GoodsNode[] GoodsList { get; }
}

[Row]
public sealed partial class GoodsNode
{
    public partial int Index { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    /// <summary>
    /// An int, while CostAmount below is a long; keep the two apart when sharing code with other
    /// tables' amounts.
    /// </summary>
    public partial int StuffAmount { get; }
    public partial int DiscountRatio { get; }
    public partial EStuffType CostType { get; }
    public partial string CostId { get; }
    public partial long CostAmount { get; }
}

[Row]
public sealed partial class BonusAppearanceNode
{
    public partial int Index { get; }
    public partial int GodPower { get; }
}

[Row]
public sealed partial class ResetInfoNode
{
    /// <summary>
    /// Serves as the key, so the price of a reset is found by its count and each count needs a row
    /// of its own.
    /// </summary>
    [Key] public partial int ResetCount { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class SlotInfoNode
{
    public partial int Index { get; }
    public partial int TempleLevel { get; }
}
