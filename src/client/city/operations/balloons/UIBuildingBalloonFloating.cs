using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>The base of balloons above a building. They are hidden while the building is selected, to make room for its buttons.</summary>
public abstract class UIBuildingBalloonFloating : UIFloatingTypeBase<Building>
{
    protected override bool CheckActive() =>
        Floatable is { IsSelected: false } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override Vector2 Settle(Vector2 point, float unit) => OverBuilding.Settle(Floatable, point, FollowedOnScreen, unit);

    protected override void BindActive(Lifetime until) =>
        ConstructionManager
            .Instance.OnSelect.Merge(ConstructionManager.Instance.OnUnselect)
            .Where(one => one == Floatable)
            .Subscribe(until, _ => UpdateActive());
}
