using NetworkMessage;
using R3;

namespace Verdanth;

// What buildings invite the player to do.
public sealed partial class BuildingBalloonManager
{
    // Over the bar of the building's work it hangs higher.
    private readonly Dictionary<Building, (BuildingPromotion Promotion, bool IsOverBar)> _promotions = [];

    /// <summary>By the kind of building: what it invites to now, or null. A feature adds its line.</summary>
    public Dictionary<EBuildingType, Func<Building, BuildingPromotion?>> Promotions { get; } = [];

    /// <summary>A building invites to something else, or to nothing any more.</summary>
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

    // Apart from the loop, which would make the closure for each building.
    private void TakeTouches(Building building) => building.OnBalloonTouched = () => Touch(building.ObjectId);
}
