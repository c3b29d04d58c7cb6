using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>A building is put up, or gets its next level.</summary>
public sealed class BuildJob(TimeJobData data) : TimerJob(data)
{
    // No city has more builders, whatever the server says.
    private const int LastQueue = 9;

    public ObjectIdType BuildingObjectId { get; } = data.buildingObjectId;
    public int BuildingTemplateId { get; } = data.templateId;
    public int BuildQueueIndex { get; } = Math.Clamp(data.category, 0, LastQueue);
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
