/*
 * Ties a timed job to its row in the research table, which gives the job its name and icon, and to
 * the academy as its workplace.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The job in which the academy raises a research by a level.</summary>
public sealed class ResearchJob(TimeJobData data) : TimerJob(data)
{
    public const EBuildingType TargetBuildingType = EBuildingType.Academy;

    /// <summary>
    /// Null when the table has no row for the template id; GetStatus then gives an empty text and
    /// GetImagePath null.
    /// </summary>
    private readonly DataCenter.Research.DataNode? _research = DataContext.Tables.Research.GetDataNodeByIndex(data.templateId);

    public int ResearchTempleteId { get; } = data.templateId;

    public override string GetStatus() => _research is null ? "" : StringTable.GetResearchNameString(_research.Id) ?? "";

    public override string? GetImagePath() => _research is null ? null : $"icons/{_research.Icon}";

    protected override string WarningPopupId => "UIPopupWarningStopResearching";
    protected override (long, EPushMessageType)? Notice => ((long)TargetBuildingType, EPushMessageType.ResearchComplete);

    public override bool BelongsTo(ObjectIdType building) => IsOfType(building, TargetBuildingType);
}
