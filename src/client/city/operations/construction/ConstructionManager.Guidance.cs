using DataCenter;

namespace Verdanth;

// Leads the player to a building, or to something for a free builder to do.
public sealed partial class ConstructionManager
{
    /// <summary>Moves the camera to the building, and selects it so that its buttons are shown.</summary>
    public static void GoTo(Building building) =>
        building.Use.Run(async token =>
        {
            await CameraManager.Instance.FocusTo(building);
            token.ThrowIfCancellationRequested();
            if (CameraManager.Instance.IsCurrentViewCityMine)
                building.CosmeticReverseSelector();
        });

    /// <summary>
    /// Leads the player to something for a free builder to do: the building menu if something new can be built, else the next upgrade.
    /// </summary>
    public void GoToWork()
    {
        if (
            DataContext.Tables.BuildingBasic.DataList.Any(row =>
                row.Category != EBuildingCategory.Interior && CanBuildBuildingOfType(row.Id)
            )
        )
            UIBuildingConstructionLayerPopup.Open();
        else
            GoToRecommendedUpgrade();
    }

    /// <summary>
    /// Leads the player to the building to upgrade next, among those in which no other work goes on. First come those whose next level can
    /// be begun now; among them those that the temple's next level waits for, or the temple if it waits for none; then the lowest one.
    /// </summary>
    public void GoToRecommendedUpgrade()
    {
        var temple = FindBuilding(EBuildingType.Temple);
        var missing = temple?.GetNextLevelNode() is { } level ? BuildingUtils.GetMissingLevels(level) : null;
        var wanted = missing is { Count: 0 } ? [temple] : missing?.ConvertAll(BuildingUtils.FindNearestTo);
        var next = Tiler
            ?.GetVillageObjects<Building>()
            .Where(static one => one.OffersUpgrade && one.Work != EBuildingWork.Busy)
            .OrderByDescending(static one => BuildingUtils.IsUpgradableBuild(one.BuildingType, one.Level))
            .ThenByDescending(one => wanted?.Contains(one) == true)
            .ThenBy(static one => one.Level)
            .ThenBy(static one => one.BasicDataNode.RecommendOrder ?? 0)
            .ThenBy(static one => one.ObjectId.objectId)
            .FirstOrDefault();
        if (next is not null)
            GoTo(next);
        else
            UIToastManager.Instance.ShowToast("FailedCanNotBuildRecommend");
    }

    /// <summary>
    /// Returns the first running job that this kind of hourglass, an item for speeding up work, can shorten; null for none.
    /// </summary>
    public static TimerJob? FindJobFor(EItemAccelerateType hourglass)
    {
        ETimeJobType[] kinds =
        [
            ETimeJobType.BuildBuilding,
            ETimeJobType.UpgradeBuilding,
            ETimeJobType.Cure,
            ETimeJobType.Research,
            ETimeJobType.SoldierTraining,
            ETimeJobType.SoldierUpgrade,
        ];
        return kinds
            .Select(TimeJobManager.Instance.GetTimerJob)
            .FirstOrDefault(job => job is not null && (hourglass == EItemAccelerateType.All || job.AccelerateType == hourglass));
    }
}
