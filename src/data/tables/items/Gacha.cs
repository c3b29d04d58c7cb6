namespace DataCenter.Gacha;

/// <summary>Random draws: the pouches from which each draw takes its things, and their chances.</summary>
[Table(62)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("GachaName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial GachaDataNode[] GachaDataList { get; }
}

[Row]
public sealed partial class GachaDataNode
{
    public partial int Index { get; }
    [Reference("GachaPouch.Data@id")] public partial string GachaPouchId { get; }
    public partial int Prob { get; }
}
