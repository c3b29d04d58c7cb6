/*
 * Turns the data of a barracks' timed job into what is shown about it: status text, pictures,
 * results, the warning before stopping and the notice on completion. The soldier's row is looked
 * up once, when the job is made, and the members that need it have a fallback for a missing row.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A barracks' job: trains soldiers, or upgrades them to a higher tier.</summary>
public sealed class TrainingJob(TimeJobData data) : TimerJob(data)
{
    /// <summary>The kind of soldiers that the job makes; null when the tables don't have that kind.</summary>
    public DataCenter.Soldier.DataNode? Soldier { get; } = DataContext.Tables.Soldier.GetDataNodeByIndex(data.templateId);

    public ObjectIdType TargetBuildingObjectId { get; } = data.buildingObjectId;

    [Listed]
    public int SoldierTemplateId { get; } = data.templateId;
    public EUnitCategory SoldierCategory => Soldier?.UnitCategory ?? EUnitCategory.None;
    public int SoldierTier => Soldier?.UnitTier ?? 0;
    public int TrainingCount { get; } = data.amount;

    public override string GetStatus() =>
        Soldier is null
            ? ""
            : StringUtil.FormatUI(
                "TrainingProgressText",
                StringTable.GetUnitNameString(Soldier.Id),
                ((long)TrainingCount).ToThousandSeperated()
            );

    public override string? GetImagePath() => Soldier is null ? null : $"icons/{Soldier.FacePortraitPath}";

    /// <summary>
    /// Prefers the picture of the training character. Without a path for one, the soldier's
    /// portrait is used, which is null for an unknown soldier.
    /// </summary>
    public override string? LargePicture =>
        DataContext.Tables.UICharacterSpine.GetDataNode(Soldier?.TrainingCharacter ?? "")?.SpinePath ?? GetImagePath();

    public override IReadOnlyList<WorkResult> Results => [new WorkResult(GetImagePath(), TrainingCount)];

    protected override string WarningPopupId => "UIPopupWarningStopTraining";
    protected override (long, EPushMessageType)? Notice => (TargetBuildingObjectId.objectId, EPushMessageType.UnitTrainingComplete);

    /// <summary>
    /// Compares object ids, not building types, so the job matches one particular barracks.
    /// </summary>
    public override bool BelongsTo(ObjectIdType building) => building == TargetBuildingObjectId;
}
