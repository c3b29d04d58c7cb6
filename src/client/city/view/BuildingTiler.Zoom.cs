using Engine;
using NetworkMessage;

namespace Verdanth;

// On the way out, from the last level of the city to the map, a city draws together and becomes the picture that the map has of it.
public sealed partial class BuildingTiler
{
    private float _shownFar;

    public void OnZoomChanged(ZoomChange change)
    {
        if (VillageResource.Instance is not { } look) return;
        var isCity = LODViewResource.IsVillageView(change.Current);
        var way = isCity ? 0 : Math.Clamp(look.GetBuildingDistanceZoomFactor(change.Distance), 0, 1);
        // Nothing changes while the camera stays in the city, or far from it.
        if (way == _shownFar) return;
        _shownFar = way;
        var scale = look.GetBuindingDistanceScale(change.Distance, Age);
        var far = Math.Clamp(way / Math.Max(look.FarViewPart, 0.01f), 0, 1);
        foreach (var one in _currentVillageObjects.Concat(ModelVillageObjects))
        {
            if (one.IsInvisible) continue;
            one.ChangeBuildingLocalScale(scale);
            if (!one.IsDragged)
            {
                var own = GridPositionToWorldPosition(one.GridPosition);
                one.SetWorldPosition(own + (Centre(one) - own) * way);
            }
            if (one == MainBuilding) MainBuilding.SetFarView(far);
            else one.EnableByCollision(far < 1);
        }
        Village.Castle?.SetFarView(far);
    }

    // Where an object's lower corner is when its middle is the city's.
    private System.Numerics.Vector3 Centre(VillageObject one) => Owner.Position - new System.Numerics.Vector3(0, GridPosition.HeightCriterion * one.Size * one.Owner.LocalScale.X, 0);
}
