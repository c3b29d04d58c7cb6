namespace DataCenter.FieldStage;

/// How a map is divided: stages, areas and the passes between them.
[Table(127)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int MapIndex { get; private set; }
    public StageDataNode[] StageDataList { get; private set; }
}

[Row]
public sealed partial class StageDataNode
{
    [Key] public int StageId { get; private set; }
    public AreaDataNode[] AreaDataList { get; private set; }
}

[Row]
public sealed partial class AreaDataNode
{
    [Key] public string AreaId { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Asset] public string AreaTemplate { get; private set; }
    public PassDataNode[] PassDataList { get; private set; }
}

[Row]
public sealed partial class PassDataNode
{
    [Key] public int PassTemplateId { get; private set; }
    [Reference("FieldStage.Data.StageData.AreaData@templateId")] public int AreaTemplateId { get; private set; }
    public bool PartOpenedBattleArea { get; private set; }
}
