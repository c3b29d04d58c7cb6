/*
 * Lists the contents of a box in two parts, things for the player and gifts for the alliance.
 * BoxCustomLoader joins both lists and sorts them by Index, and its GetRewards returns them in
 * that order.
 */
namespace DataCenter.Box;

/// <summary>Items that contain other items.</summary>
[Table(108, Sheets = ["Box.xml", "BoxPackage.xml"])]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial BoxDataNode[] BoxDataList { get; }
    public partial AllianceGiftDataNode[] AllianceGiftDataList { get; }
}

[Row]
public sealed partial class BoxDataNode
{
    [Key] public partial string StuffId { get; }
    public partial EStuffType StuffType { get; }
    public partial long StuffAmount { get; }
    /// <summary>
    /// Shares one numbering with the gifts: contents 1 and 3 with a gift 2 come out as 1, gift, 3.
    /// At equal numbers the contents come before the gift, since the sort is stable.
    /// </summary>
    [Index] public partial int Index { get; }
}

[Row]
public sealed partial class AllianceGiftDataNode
{
    [Key] public partial string StuffId { get; }
    public partial EStuffType StuffType { get; }
    public partial long StuffAmount { get; }
    [Index] public partial int Index { get; }
}
