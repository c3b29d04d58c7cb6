/*
 * Supplies what the shared job logic in `TimerJob` can't know about building, training, research
 * and healing: texts, pictures, the notification and the buildings concerned. The base class keeps
 * the times and sends the requests, and reads these members when it needs them. Building and
 * training carry the id of their building from the server, while research and healing find theirs
 * by type among the buildings of the current `Tiler`. Healing defines neither a warning nor a
 * notice, so `CancelJob` asks the server at once and no notification is scheduled.
 */
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>A building is put up, or gets its next level.</summary>
public sealed class BuildJob(TimeJobData data) : TimerJob(data)
{
    public ObjectIdType BuildingObjectId { get; } = data.buildingObjectId;
    public int BuildingTemplateId { get; } = data.templateId;
    /// <summary>
    /// A negative category counts as queue 0: -1 gives 0, while 2 stays 2.
    /// </summary>
    public int BuildQueueIndex { get; } = Math.Max(data.category, 0);
    public int LevelAtComplete { get; } = data.level;
    public bool IsUpgrade => Jobtype == ETimeJobType.UpgradeBuilding;

    /// <summary>
    /// Looked up anew on each read. Without a row for the template, the status is empty and the
    /// picture null.
    /// </summary>
    private DataCenter.BuildingBasic.DataNode? Row => DataContext.Tables.BuildingBasic.GetDataNodeByIndex(BuildingTemplateId);

    public override EItemAccelerateType AccelerateType => EItemAccelerateType.Build;

    public override string GetStatus() => Row is { } row ? BuildingUtils.GetLevelName(row, LevelAtComplete) : "";

    /// <summary>
    /// Reads the city's latest age on each call, so the path can change while the job runs.
    /// </summary>
    public override string? GetImagePath() =>
        Row is { } row ? UIBuildingThumbnail.PathOf(row, LevelAtComplete, VillageManager.MyVillageData.LatestAge.Value) : null;

    protected override string WarningPopupId => "UIPopupWarningStopBuilding";
    /// <summary>
    /// The building's own id keeps the notices of two building jobs apart.
    /// </summary>
    protected override (long, EPushMessageType)? Notice => (BuildingObjectId.objectId, EPushMessageType.BuildingUpgradeComplete);

    /// <summary>
    /// Compares ids only, so it also works while there is no `Tiler`.
    /// </summary>
    public override bool BelongsTo(ObjectIdType building) => building == BuildingObjectId;
}

/// <summary>Soldiers are trained, or trained further.</summary>
public sealed class TrainingJob(TimeJobData data) : TimerJob(data)
{
    /// <summary>
    /// Looked up once, when the job is created. If null, the category is `None`, the tier 0, the
    /// status empty and the picture null.
    /// </summary>
    private readonly DataCenter.Soldier.DataNode? _soldier = DataContext.Tables.Soldier.GetDataNodeByIndex(data.templateId);

    public ObjectIdType TargetBuildingObjectId { get; } = data.buildingObjectId;
    public int SoldierTemplateId { get; } = data.templateId;
    public EUnitCategory SoldierCategory => _soldier?.UnitCategory ?? EUnitCategory.None;
    public int SoldierTier => _soldier?.UnitTier ?? 0;
    public int TrainingCount { get; } = data.amount;

    public override EItemAccelerateType AccelerateType => EItemAccelerateType.Training;

    public override string GetStatus() =>
        _soldier is null
            ? ""
            : StringUtil.FormatUI(
                "TrainingProgressText",
                StringTable.GetUnitNameString(_soldier.Id),
                ((long)TrainingCount).ToThousandSeperated()
            );

    public override string? GetImagePath() => _soldier is null ? null : $"icons/{_soldier.FacePortraitPath}";

    protected override string WarningPopupId => "UIPopupWarningStopTraining";
    protected override (long, EPushMessageType)? Notice => (TargetBuildingObjectId.objectId, EPushMessageType.UnitTrainingComplete);
    protected override IEnumerable<Building> WorkBuildings =>
        ConstructionManager.Instance.Tiler?.GetBuilding(TargetBuildingObjectId) is { } building ? [building] : [];

    public override bool BelongsTo(ObjectIdType building) => building == TargetBuildingObjectId;
}

/// <summary>The academy studies something.</summary>
public sealed class ResearchJob(TimeJobData data) : TimerJob(data)
{
    public const EBuildingType TargetBuildingType = EBuildingType.Academy;

    private readonly DataCenter.Research.DataNode? _research = DataContext.Tables.Research.GetDataNodeByIndex(data.templateId);

    public int ResearchTempleteId { get; } = data.templateId;

    public override EItemAccelerateType AccelerateType => EItemAccelerateType.Research;

    public override string GetStatus() => _research is null ? "" : StringTable.GetResearchNameString(_research.Id) ?? "";

    public override string? GetImagePath() => _research is null ? null : $"icons/{_research.Icon}";

    protected override string WarningPopupId => "UIPopupWarningStopResearching";
    /// <summary>
    /// The id is the number of the building type, since this job keeps no building's object id.
    /// </summary>
    protected override (long, EPushMessageType)? Notice => ((long)TargetBuildingType, EPushMessageType.ResearchComplete);
    protected override IEnumerable<Building> WorkBuildings =>
        ConstructionManager.Instance.Tiler?.GetBuildings(TargetBuildingType).Take(1) ?? [];

    /// <summary>
    /// Only the first academy found can match. Without a `Tiler` the answer is false for any
    /// building.
    /// </summary>
    public override bool BelongsTo(ObjectIdType building) => WorkBuildings.Any(one => one.ObjectId == building);
}

/// <summary>Wounded soldiers are healed, in all hospitals at once.</summary>
public sealed class CureJob(TimeJobData data) : TimerJob(data)
{
    public const EBuildingType TargetBuildingType = EBuildingType.Hospital;

    public override EItemAccelerateType AccelerateType => EItemAccelerateType.Cure;

    public override string GetStatus() => StringTable.GetUIString("Healing") ?? "";

    public override string GetImagePath() => "icons/heal";

    protected override IEnumerable<Building> WorkBuildings => ConstructionManager.Instance.Tiler?.GetBuildings(TargetBuildingType) ?? [];

    /// <summary>
    /// True for each hospital in the city, so with three hospitals a lookup by any of them finds
    /// this same job.
    /// </summary>
    public override bool BelongsTo(ObjectIdType building) => WorkBuildings.Any(one => one.ObjectId == building);
}
