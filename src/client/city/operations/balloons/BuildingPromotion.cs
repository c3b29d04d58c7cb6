using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What a building invites the player to do: a picture over it, named by a word or by its path, and what a touch on that does.</summary>
public sealed record BuildingPromotion([property: RowOf("StringUI")] string? TextId, string? IconPath, Action<Building> Touched)
{
    private const int FirstAccelerated = 2;
    private const int LastAccelerated = 3;

    /// <summary>A hand of the alliance: it hides what else waits over the building, and a touch on the building counts as one on it.</summary>
    public bool IsHelp { get; init; }

    /// <summary>Selects the building and does at once what the button is for. The balloon's template has the picture for the word.</summary>
    public static BuildingPromotion Word([RowOf("StringUI")] string textId, EButtonType button) =>
        new(
            textId,
            null,
            building =>
            {
                building.ReverseSelector();
                BuildingButtons.Use(button, building);
            }
        );

    private static readonly BuildingPromotion Build = Word("BuilderIsFree", EButtonType.Build);
    private static readonly BuildingPromotion Accelerate = new(
        null,
        "icons/speed-up",
        static building => UIItemUsePopup.Open(RunningJob(building))
    );

    /// <summary>Null for nothing. Buildings of other features say theirs in `BuildingBalloonManager.Promotions`.</summary>
    public static BuildingPromotion? Of(Building building)
    {
        if (BuildingHelp.Of(building) is { } help)
            return help;
        if (building.IsTemporaryBuilding || ContentsManager.Instance.TryCheckBuildingballon(building.BuildingType))
            return null;
        // Nothing is offered on a building site.
        if (building is { IsUnderConstruction: true, IsUpgrading: false })
            return null;
        if (IsAccPromoteTarget(building) && RunningJob(building) is not null)
            return Accelerate;
        if (building.BuildingType == EBuildingType.BuildCenter)
            return !building.IsUnderConstruction && CanBuild() ? Build : null;
        return BuildingBalloonManager.Instance.Promotions.GetValueOrDefault(building.BuildingType)?.Invoke(building);
    }

    /// <summary>On the first days the player is shown that work can be made shorter.</summary>
    public static bool IsAccPromoteTarget(Building building) =>
        building.BuildingType switch
        {
            EBuildingType.Temple => building.Level is >= FirstAccelerated and <= LastAccelerated,
            EBuildingType.InfantryTraining or EBuildingType.ArcheryTraining => RunningJob(building)?.Jobtype == ETimeJobType.SoldierTraining
                && VillageManager.MyVillageData.TempleLevel <= LastAccelerated,
            _ => false,
        };

    /// <summary>Whether the work that such a building would be shown for runs; null for any other building.</summary>
    public static bool? IsAccPromoteTargetInProgress(Building building) =>
        building.BuildingType switch
        {
            EBuildingType.Temple => RunningJob(building) is not null,
            EBuildingType.InfantryTraining or EBuildingType.ArcheryTraining => TrainingManager.Instance.IsInProgressAt(building),
            _ => null,
        };

    private static TimerJob? RunningJob(Building building) => TimeJobManager.Instance.FindFirstJob(building.ObjectId);

    private static bool CanBuild() =>
        BuildManager.Instance.CanConstruct()
        && ConstructionManager.Instance.Tiler?.WholeVillageObjects.Any(static one => one is Building { HasLevel: true, IsMaxLevel: false })
            == true;
}
