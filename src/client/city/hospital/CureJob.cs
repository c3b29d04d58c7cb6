using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Wounded soldiers are healed, in all hospitals at once.</summary>
public sealed class CureJob(TimeJobData data) : TimerJob(data)
{
    public const EBuildingType TargetBuildingType = EBuildingType.Hospital;

    /// <summary>Who is healed. The server calls them well before it ends the job, so the job remembers them.</summary>
    public CureOrder Patients { get; internal set; } = SoldierCureManager.InState(ESoldierState.Recover);

    public override string GetStatus() => $"{Patients.Amount.ToThousandSeperated()} {StringTable.GetUIString("Units")}";

    public override string GetImagePath() => "icons/heal";

    public override IReadOnlyList<WorkResult> Results =>
        Patients.Kinds.Count == 0
            ? base.Results
            : [.. Patients.Kinds.Select(static kind => new WorkResult($"icons/{kind.Soldier.FacePortraitPath}", kind.Amount))];

    public override bool BelongsTo(ObjectIdType building) => IsOfType(building, TargetBuildingType);
}
