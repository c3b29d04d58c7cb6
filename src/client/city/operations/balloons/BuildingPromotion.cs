using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What a building invites the player to do: a word or a picture over it, and what a touch on that does.</summary>
public sealed record BuildingPromotion([property: RowOf("StringUI")] string? TextId, string? IconPath, Action<Building> Touched)
{
    private const int FirstAccelerated = 2,
        LastAccelerated = 3;

    /// <summary>A word that leads to the building's buttons.</summary>
    public static BuildingPromotion Word([RowOf("StringUI")] string textId) =>
        new(textId, null, static building => building.ReverseSelector());

    private static readonly BuildingPromotion Build = Word("BuilderIsFree");
    private static readonly BuildingPromotion Accelerate = new(
        null,
        "icons/speed-up",
        static building => UIItemUsePopup.Open(RunningJob(building))
    );

    /// <summary>Null for nothing. Buildings of other features say theirs in `BuildingBalloonManager.Promotions`.</summary>
    public static BuildingPromotion? Of(Building building)
    {
        if (building.IsTemporaryBuilding || ContentsManager.Instance.TryCheckBuildingballon(building.BuildingType))
            return null;
        if (IsAccelerated(building) && RunningJob(building) is not null)
            return Accelerate;
        return building.BuildingType == EBuildingType.BuildCenter
            ? CanBuild()
                ? Build
                : null
            : BuildingBalloonManager.Instance.Promotions.GetValueOrDefault(building.BuildingType)?.Invoke(building);
    }

    // On the first days the player is shown that work can be made shorter.
    private static bool IsAccelerated(Building building) =>
        building.BuildingType switch
        {
            EBuildingType.Temple => building.Level is >= FirstAccelerated and <= LastAccelerated,
            EBuildingType.InfantryTraining or EBuildingType.ArcheryTraining => building.Work == EBuildingWork.Busy
                && VillageManager.MyVillageData.TempleLevel <= LastAccelerated,
            _ => false,
        };

    private static TimerJob? RunningJob(Building building) =>
        TimeJobManager.Instance.FindTimerJobListByBuildingObjectId(building.ObjectId).FirstOrDefault();

    private static bool CanBuild() =>
        BuildManager.Instance.CanConstruct()
        && ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>().Any(static one => one.HasLevel && !one.IsMaxLevel) == true;
}
