/*
 * Forms the second stage of a draw: an entry of Gacha names a pouch by its Id, and the pouch lists
 * the things with amounts.
 */
namespace DataCenter.GachaPouch;

/// <summary>The things that a random draw can bring, with their chances.</summary>
[Table(63)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial GachaPouchDataNode[] GachaPouchDataList { get; }
}

[Row]
public sealed partial class GachaPouchDataNode
{
    public partial int Index { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
    /// <summary>
    /// Counts within this pouch only; the Gacha entry that leads here has a Prob of its own.
    /// </summary>
    public partial int Prob { get; }
}
