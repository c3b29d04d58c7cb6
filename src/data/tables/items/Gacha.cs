namespace DataCenter.Gacha;

/// Draws: which pouches they take from, and how often.
[Table(62)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("GachaName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public GachaDataNode[] GachaDataList { get; private set; }
}

[Row]
public sealed partial class GachaDataNode
{
    public int Index { get; private set; }
    [Reference("GachaPouch.Data@id")] public string GachaPouchId { get; private set; }
    public int Prob { get; private set; }
}
