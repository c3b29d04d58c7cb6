namespace Verdanth;

/// <summary>The two balloons for the alliance's help: one asks for help with a job, the other helps all allies who have asked.</summary>
public static class BuildingHelp
{
    private static readonly BuildingPromotion Register = new(null, "icons/hand", AskForHelp) { IsHelp = true };
    private static readonly BuildingPromotion Join = new(null, "icons/alliance", static _ => Support.SupportJoin().Forget())
    {
        IsHelp = true,
    };

    private static AllianceSupportSystem Support => AllianceManager.Instance.SupportSystem;

    /// <summary>
    /// Returns the balloon to show above the building; null for none. If both are possible, it is the one that asks for help.
    /// </summary>
    public static BuildingPromotion? Of(Building building)
    {
        // While a guide leads the player to the building's speed-up button, a touch must select the building and not ask for help.
        if (JobToRegister(building) is not null && !TutorialManager.Instance.ConditionalForce)
            return Register;
        return CanJoin(building) ? Join : null;
    }

    /// <summary>Returns the building's first job for which the alliance can be asked for help; null for none.</summary>
    public static TimerJob? JobToRegister(Building building)
    {
        if (!AllianceManager.Instance.IsJoined || building.IsTemporaryBuilding)
            return null;
        return TimeJobManager.Instance.FindFirstJob(
            building.ObjectId,
            static job => AllianceSupportSystem.CanRegister(job) && HasPointsFor(job)
        );
    }

    public static bool CanJoin(Building building) =>
        building is { BuildingType: EBuildingType.SupportCenter, IsTemporaryBuilding: false }
        && AllianceManager.Instance.IsJoined
        && Support.RegisteredSupportCount.Value > 0;

    private static bool HasPointsFor(TimerJob job) =>
        job.Jobtype != ETimeJobType.Cure || MyCharacterContextManager.Instance.GetResourceAmount(EPointType.CureSupportPoint) > 0;

    private static void AskForHelp(Building building)
    {
        if (JobToRegister(building) is { } job)
            Support.SupportRegister(job.JobId).Forget();
    }
}
