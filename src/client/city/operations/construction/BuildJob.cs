using DataCenter;

namespace Verdanth;

/// <summary>The job in which a building is built or upgraded.</summary>
public sealed class BuildJob(TimeJobData data) : TimerJob(data)
{
    // The highest index that a builder can have. Higher ones from the server are lowered to it.
    private const int MaxQueueIndex = 9;

    public ObjectIdType BuildingObjectId { get; } = data.buildingObjectId;
    public int BuildingTemplateId { get; } = data.templateId;
    public int BuildQueueIndex { get; } = Math.Clamp(data.category, 0, MaxQueueIndex);
    public int LevelAtComplete { get; } = data.level;
    public bool IsUpgrade => Jobtype == ETimeJobType.UpgradeBuilding;

    private DataCenter.BuildingBasic.DataNode? Row => DataContext.Tables.BuildingBasic.GetDataNodeByIndex(BuildingTemplateId);

    public override string GetStatus() => Row is { } row ? BuildingUtils.GetLevelName(row, LevelAtComplete) : "";

    public override string? GetImagePath() =>
        Row is { } row ? UIBuildingThumbnail.PathOf(row, LevelAtComplete, VillageManager.MyVillageData.LatestAge.Value) : null;

    protected override string WarningPopupId => "UIPopupWarningStopBuilding";
    protected override (long, EPushMessageType)? Notice => (BuildingObjectId.objectId, EPushMessageType.BuildingUpgradeComplete);

    public override bool BelongsTo(ObjectIdType building) => building == BuildingObjectId;
}
