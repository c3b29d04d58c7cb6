using Engine;
using NetworkMessage;

namespace Verdanth;

// On the way out, from the last level of the city to the map, a city draws together and becomes the picture that the map has of it.
public sealed partial class BuildingTiler
{
    private const double FadeSeconds = 0.2;

    private readonly TweenSlot _fade = new();
    private float _shownFar,
        _farView;
    private bool _isFar;

    /// <summary>Follows the camera; `fades` unless the city has only just been built.</summary>
    public void OnZoomChanged(ZoomChange change, bool fades = true)
    {
        if (VillageResource.Instance is not { } look)
            return;
        var isCity = LODViewResource.IsVillageView(change.Current);
        var way = isCity ? 0 : Math.Clamp(look.GetBuildingDistanceZoomFactor(change.Distance), 0, 1);
        // Nothing changes while the camera stays in the city, or far from it.
        if (way == _shownFar)
            return;
        _shownFar = way;
        var scale = look.GetBuindingDistanceScale(change.Distance, Age);
        foreach (var one in _currentVillageObjects.Concat(ModelVillageObjects))
        {
            if (one.IsInvisible)
                continue;
            one.ChangeBuildingLocalScale(scale);
            if (!one.IsDragged)
            {
                var own = GridPositionToWorldPosition(one.GridPosition);
                one.SetWorldPosition(own + (Centre(one) - own) * way);
            }
        }
        // Wherever the camera stops, there is the city or its picture, and not half of both.
        if (_isFar == way > look.FarViewPart)
        {
            if (way == 0 && _farView > 0)
                ShowAtOnce(0);
            return;
        }
        _isFar = !_isFar;
        var far = _isFar ? 1 : 0;
        // A camera that dives in is among the houses before their picture would have faded.
        if (fades && way > 0)
            _fade.Start(() => Tween.Float(Life, () => _farView, SetFarView, far, FadeSeconds));
        else
            ShowAtOnce(far);
    }

    private void ShowAtOnce(float far)
    {
        _fade.Kill();
        SetFarView(far);
    }

    private void SetFarView(float far)
    {
        _farView = far;
        foreach (var one in _currentVillageObjects.Concat(ModelVillageObjects))
        {
            if (one == MainBuilding)
                MainBuilding.SetFarView(far);
            else if (!one.IsInvisible)
                one.EnableByCollision(far < 1);
        }
        Village.Castle?.SetFarView(far);
    }

    // Where an object's lower corner is when its middle is the city's.
    private System.Numerics.Vector3 Centre(VillageObject one) =>
        Owner.Position - new System.Numerics.Vector3(0, GridPosition.HeightCriterion * one.Size * one.Owner.LocalScale.X, 0);
}
