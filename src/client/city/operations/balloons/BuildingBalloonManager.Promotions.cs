using R3;

namespace Verdanth;

// Promotions: balloons in which buildings suggest something to do.
public sealed partial class BuildingBalloonManager
{
    // `IsOverBar` is true when the balloon hangs higher because of the progress bar below it.
    private readonly Dictionary<Building, (BuildingPromotion Promotion, bool IsOverBar)> _promotions = [];

    /// <summary>What a building suggests to the player now, or null: a function for each type of building. Features add theirs.</summary>
    public Dictionary<EBuildingType, Func<Building, BuildingPromotion?>> Promotions { get; } = [];

    /// <summary>Raised when the balloon with a building's suggestion appears, changes, moves or goes.</summary>
    public Subject<Building> OnPromotionChanged { get; } = new();

    public BuildingPromotion? GetPromotion(Building building) => _promotions.GetValueOrDefault(building).Promotion;

    private static bool TouchHelp(ObjectIdType id)
    {
        if (VillageManager.Instance.GetMyBuilding(id) is not { } building || BuildingHelp.Of(building) is not { } help)
            return false;
        help.Touched(building);
        FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
        return true;
    }

    private void CheckPromotions(BuildingTiler tiler)
    {
        foreach (var (building, _) in _promotions)
            if (tiler.GetBuilding(building.ObjectId) != building)
                _promotions.Remove(building);
        for (var i = 0; i < tiler.WholeVillageObjects.Count; i++)
        {
            if (tiler.WholeVillageObjects[i] is not Building building)
                continue;
            var promotion = BuildingPromotion.Of(building);
            var isOverBar = promotion is not null && OverBuilding.HasBar(building);
            if ((promotion, isOverBar) == _promotions.GetValueOrDefault(building))
                continue;
            if (promotion is null)
                _promotions.Remove(building);
            else
                _promotions[building] = (promotion, isOverBar);
            if (promotion is { IsHelp: true })
                TakeTouches(building);
            OnPromotionChanged.OnNext(building);
        }
    }

    // A method of its own: in the loop, an object for the lambda would be created even for buildings that need no lambda.
    private void TakeTouches(Building building) => building.OnBalloonTouched = () => Touch(building.ObjectId);
}
