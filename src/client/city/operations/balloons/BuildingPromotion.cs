namespace Verdanth;

/// <summary>
/// A building's suggestion in a balloon, and what a touch on it does. The picture is at `IconPath`, or the balloon has one for `TextId`.
/// </summary>
public sealed record BuildingPromotion([property: RowOf("StringUI")] string? TextId, string? IconPath, Action<Building> Touched)
{
    // The temple's levels at which the player is shown that work can be sped up.
    private const int FirstSpeedUpLevel = 2;
    private const int LastSpeedUpLevel = 3;

    /// <summary>
    /// True when the balloon asks for or gives the alliance's help. It then hides the building's other balloons, and a touch on the
    /// building counts as one on the balloon.
    /// </summary>
    public bool IsHelp { get; init; }

    /// <summary>Creates a suggestion that selects the building and does what `button` is for.</summary>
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

    /// <summary>
    /// Returns what the building suggests to the player now; null for nothing. Features add to `BuildingBalloonManager.Promotions`.
    /// </summary>
    public static BuildingPromotion? Of(Building building)
    {
        if (BuildingHelp.Of(building) is { } help)
            return help;
        if (building.IsTemporaryBuilding || ContentsManager.Instance.TryCheckBuildingballon(building.BuildingType))
            return null;
        // Nothing is suggested while a building is built for the first time.
        if (building is { IsUnderConstruction: true, IsUpgrading: false })
            return null;
        if (IsAccPromoteTarget(building) && RunningJob(building) is not null)
            return Accelerate;
        if (building.BuildingType == EBuildingType.BuildCenter)
            return !building.IsUnderConstruction && CanBuild() ? Build : null;
        return BuildingBalloonManager.Instance.Promotions.GetValueOrDefault(building.BuildingType)?.Invoke(building);
    }

    /// <summary>
    /// Whether the building should suggest speeding up its work. This is only shown early in the game, to teach the player.
    /// </summary>
    public static bool IsAccPromoteTarget(Building building) =>
        building.BuildingType switch
        {
            EBuildingType.Temple => building.Level is >= FirstSpeedUpLevel and <= LastSpeedUpLevel,
            EBuildingType.InfantryTraining or EBuildingType.ArcheryTraining => RunningJob(building)?.Jobtype == ETimeJobType.SoldierTraining
                && VillageManager.MyVillageData.TempleLevel <= LastSpeedUpLevel,
            _ => false,
        };

    /// <summary>Whether the building has work that could be sped up; null for types of buildings that never suggest it.</summary>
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
