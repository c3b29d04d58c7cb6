using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Leads the player to a building, or to work for a builder.
public sealed partial class ConstructionManager
{
    /// <summary>The camera goes there, and the building offers its buttons.</summary>
    public static void GoTo(Building building) =>
        building.Use.Run(async token =>
        {
            await CameraManager.Instance.FocusTo(building);
            token.ThrowIfCancellationRequested();
            if (CameraManager.Instance.IsCurrentViewCityMine)
                building.CosmeticReverseSelector();
        });

    /// <summary>Work for a free builder: something new if there may be more of anything, else the upgrade that comes first.</summary>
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
    /// What the temple's next level waits for, or the temple, and then the lowest building, of those that have no other work to finish.
    /// </summary>
    public void GoToRecommendedUpgrade()
    {
        var wanted = FindBuilding(EBuildingType.Temple)
            ?.GetNextLevelNode()
            ?.BuildConditionList.Select(static one => one.RefNodeBy_NeedBuildingLevelId())
            .OfType<DataCenter.BuildingLevel.DataNode>()
            .Where(static need => !BuildingUtils.IsBuilt(need))
            .Select(static need => need.BuildingType)
            .ToHashSet();
        if (wanted is { Count: 0 })
            wanted.Add(EBuildingType.Temple);
        var next = Tiler
            ?.GetVillageObjects<Building>()
            .Where(static one => one.OffersUpgrade && one.Work != EBuildingWork.Busy)
            .OrderByDescending(one => wanted?.Contains(one.BuildingType) == true)
            .ThenBy(static one => one.Level)
            .ThenBy(static one => one.BasicDataNode.RecommendOrder ?? 0)
            .ThenBy(static one => one.ObjectId.objectId)
            .FirstOrDefault();
        if (next is not null)
            GoTo(next);
        else
            UIToastManager.Instance.ShowToast("FailedCanNotBuildRecommend");
    }

    /// <summary>The first running job that such an hourglass makes shorter.</summary>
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
