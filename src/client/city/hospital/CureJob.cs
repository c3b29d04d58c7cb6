using DataCenter;

namespace Verdanth;

/// <summary>The job that heals wounded soldiers. All hospitals share it.</summary>
public sealed class CureJob(TimeJobData data) : TimerJob(data)
{
    public const EBuildingType TargetBuildingType = EBuildingType.Hospital;

    /// <summary>
    /// The soldiers that this job heals. They are kept here because the server reports them as healthy before it ends the job.
    /// </summary>
    public CureOrder Patients { get; internal set; } = SoldierCureManager.InState(ESoldierState.Recover);

    public override string GetStatus() => StringUtil.FormatUI("Units", Patients.Amount.ToThousandSeperated());

    public override string GetImagePath() => "icons/heal";

    public override IReadOnlyList<WorkResult> Results =>
        Patients.Kinds.Count == 0
            ? base.Results
            : [.. Patients.Kinds.Select(static kind => new WorkResult($"icons/{kind.Soldier.FacePortraitPath}", kind.Amount))];

    public override bool BelongsTo(ObjectIdType building) => IsOfType(building, TargetBuildingType);
}
