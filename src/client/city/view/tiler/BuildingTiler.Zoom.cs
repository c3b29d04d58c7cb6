using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// On the way out, from the last level of the city to the map, a city becomes the picture that the map has of it, and draws together below.
public sealed partial class BuildingTiler
{
    private const double FadeSeconds = 0.2;

    private readonly TweenSlot _fade = new();

    // How far the camera is through the event level, and what the city's layout follows of it.
    private float _way,
        _layout;
    private float _farView;
    private bool _isFar,
        _isAwaited;

    /// <summary>Follows the camera; `fades` unless the city has only just been built.</summary>
    public void OnZoomChanged(ZoomChange change, bool fades = true)
    {
        if (VillageResource.Instance is not { } look)
            return;
        var isCity = LODViewResource.IsVillageView(change.Current) || _isMyVillage && CameraManager.Instance.IsLandingInCity;
        var way = isCity ? 0 : Math.Clamp(look.GetBuildingDistanceZoomFactor(change.Distance), 0, 1);
        // Nothing changes while the camera stays in the city, or far from it.
        if (way == _way)
            return;
        _way = way;
        Turn(fades);
        LayOut();
    }

    protected override void OnFrame()
    {
        if (_isAwaited)
            Turn(fades: true);
    }

    // Wherever the camera stops, there is the city or its picture, and not half of both. On the map each stays until the other has come.
    private void Turn(bool fades)
    {
        var isFar = _way > VillageResource.Instance.FarViewPart;
        _isAwaited = isFar != _isFar && fades && !LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) && !IsThere(isFar);
        if (isFar == _isFar || _isAwaited)
            return;
        _isFar = isFar;
        var far = isFar ? 1 : 0;
        _fade.Kill();
        if (fades)
            _fade.Start(() => Tween.Float(Life, () => _farView, SetFarView, far, FadeSeconds));
        else
            SetFarView(far);
    }

    private bool IsThere(bool isFar) => isFar ? MainBuilding?.Visual.OrNull()?.IsFarThere ?? true : Village.HasPictures;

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
        LayOut();
    }

    // Only below its picture, where nobody sees it, does the city draw together.
    private void LayOut()
    {
        var layout = _farView < 1 ? 0 : _way;
        if (layout == _layout)
            return;
        _layout = layout;
        var look = VillageResource.Instance;
        var scale = layout == 0 ? look.MinDistanceScale : look.GetBuindingDistanceScale(CameraManager.Instance.DistanceFromViewPoint, Age);
        foreach (var one in _currentVillageObjects.Concat(ModelVillageObjects))
        {
            if (one.IsInvisible)
                continue;
            one.ChangeBuildingLocalScale(scale);
            if (one.IsDragged)
                continue;
            var own = GridPositionToWorldPosition(one.GridPosition);
            one.SetWorldPosition(own + (Centre(one) - own) * layout);
        }
    }

    // Where an object's lower corner is when its middle is the city's.
    private Vector3 Centre(VillageObject one) =>
        Owner.Position - new Vector3(0, GridPosition.HeightCriterion * one.Size * one.Owner.LocalScale.X, 0);
}
