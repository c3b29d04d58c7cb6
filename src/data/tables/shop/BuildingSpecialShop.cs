namespace DataCenter.BuildingSpecialShop;

/// The travelling merchant: his shops, their goods and the price of new ones.
[Table(17)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
    public GoodsInfoNode[] GoodsInfoList { get; private set; }
    public BonusAppearanceNode[] BonusAppearanceList { get; private set; }
    public ResetInfoNode[] ResetInfoList { get; private set; }
    public SlotInfoNode[] SlotInfoList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string BallonFramePath { get; private set; }
    public string BallonImagePath { get; private set; }
    public string UiFramePath { get; private set; }
    public string UiImagePath { get; private set; }
    public int Order { get; private set; }
    public int GoodsCount { get; private set; }
    [Reference("BuildingSpecialShop.GoodsInfo@id")] public string GoodsId { get; private set; }
    public int AppearVip { get; private set; }
    public int AppearTempleLevel { get; private set; }
}

[Row]
public sealed partial class GoodsInfoNode
{
    [Key] public string Id { get; private set; }
    public GoodsNode[] GoodsList { get; private set; }
}

[Row]
public sealed partial class GoodsNode
{
    public int Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
    public int DiscountRatio { get; private set; }
    public EStuffType CostType { get; private set; }
    public string CostId { get; private set; }
    public long CostAmount { get; private set; }
}

[Row]
public sealed partial class BonusAppearanceNode
{
    public int Index { get; private set; }
    public int GodPower { get; private set; }
}

[Row]
public sealed partial class ResetInfoNode
{
    [Key] public int ResetCount { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class SlotInfoNode
{
    public int Index { get; private set; }
    public int TempleLevel { get; private set; }
}
