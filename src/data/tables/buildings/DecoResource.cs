namespace DataCenter.DecoResource;

/// The look of a decoration for each civilization and age.
[Table(166)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(DecoId), nameof(CivilizationId), nameof(AgeValue))]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Decoration.Data@id")] public string DecoId { get; private set; }
    public ECivilizationType CivilizationId { get; private set; }
    public EAge AgeValue { get; private set; }
    [Reference("DecoResourceSet.Data@templateId")] public int DecoResourceSetTid { get; private set; }
    [Asset] public string DecoAsset { get; private set; }
}
