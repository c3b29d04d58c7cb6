/*
 * Describes the division of a map as a tree: a map has stages, a stage has areas, and an area has
 * passes. The passes refer back to areas, which makes the areas a graph that can be walked from
 * one to the next.
 */
namespace DataCenter.FieldStage;

/// <summary>How a map is divided: its stages, its areas and the passes between them.</summary>
[Table(127)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int MapIndex { get; }
    public partial StageDataNode[] StageDataList { get; }
}

[Row]
public sealed partial class StageDataNode
{
    [Key] public partial int StageId { get; }
    public partial AreaDataNode[] AreaDataList { get; }
}

[Row]
public sealed partial class AreaDataNode
{
    [Key] public partial string AreaId { get; }
    [Index] public partial int TemplateId { get; }
    [Asset] public partial string AreaTemplate { get; }
    public partial PassDataNode[] PassDataList { get; }
}

[Row]
public sealed partial class PassDataNode
{
    [Key] public partial int PassTemplateId { get; }
    /// <summary>
    /// The area that the pass points to, given by the TemplateId of an AreaDataNode and not by its
    /// string AreaId. The area that the pass starts from is the one whose list holds it.
    /// </summary>
    [Reference("FieldStage.Data.StageData.AreaData@templateId")] public partial int AreaTemplateId { get; }
    public partial bool PartOpenedBattleArea { get; }
}
