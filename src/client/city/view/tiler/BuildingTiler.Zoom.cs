using System.Numerics;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

// On the way out, from the last level of the city to the map, a city becomes the picture that the map has of it, and draws together below.
// Clouds hide the change.
public sealed partial class BuildingTiler
{
    // Longer than this no look waits for the other's pictures.
    private const double LongestWait = 1.5;

    // Seconds in which the clouds close and open, and the most that one frame counts, however long it takes.
    private const float Closing = 0.2f;
    private const float Opening = 0.6f;
    private const float LongestStep = 0.05f;

    // While the clouds close, nothing hangs over buildings and map from the first on; what does is back before the last have parted.
    private const float Clouded = 0.1f;
    private const float Parted = 0.6f;

    // Of the width of town and view: the fields and the screen's corners are hidden too.
    private const float CloudsWidth = 1.25f;

    // Only after its first frames a view tells of all that it lacks.
    private const int WholeFrames = 3;

    // Clouds of width 1 fill a view that is no wider than this.
    private const float FillingWidth = 1.5f;

    [Required]
    private TownClouds _clouds = null!;

    private readonly ReactiveProperty<bool> _isClouded = new(false);

    /// <summary>Clouds hide the city.</summary>
    public ReadOnlyReactiveProperty<bool> IsClouded => _isClouded;

    // How far the camera is through the event level, and what the city's layout follows of it.
    private float _way,
        _layout;
    private float _farView,
        _cover;
    private bool _isOnMap,
        _isFar,
        _isAwaited;
    private double _latest;
    private ScenePatience _patience = new();
    private int _wholeFrames;
    private long _hiddenIn = -2;

    private bool FillsView => CameraManager.Instance.ViewBox2D.Width < _clouds.Owner.LocalScale.X * FillingWidth;

    private static bool IsCityView => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    /// <summary>Clouds are about to hide the city and the land around it: until then the camera stays on its side of the border.</summary>
    public bool IsClosing =>
        IsActive && MainBuilding is not null && _clouds.AreThere && _cover < 1 && (_isOnMap != IsOnMap || _farView != (_isFar ? 1 : 0));

    /// <summary>The camera is on its way into the city, and no clouds hide the map yet.</summary>
    public bool IsWayInSeen => IsActive && MainBuilding is not null && _farView == 1 && _cover < 1 && !IsOnMap;

    // On all of its way home a flight shows the city; the clouds begin to close as soon as the camera is to leave the city, or the wheel to enter it.
    private bool IsOnMap
    {
        get
        {
            var camera = CameraManager.Instance;
            return IsCityView ? _isMyVillage && camera.IsLeavingCity : !_isMyVillage || !camera.IsLandingInCity && !camera.IsEnteringCity;
        }
    }

    /// <summary>Follows the camera; `fades` unless the city has only just been built.</summary>
    public void OnZoomChanged(ZoomChange change, bool fades = true)
    {
        if (!VillageResource.TryGetInstance(out var look))
            return;
        var isOnMap = IsOnMap;
        var way = isOnMap ? Math.Clamp(look.GetBuildingDistanceZoomFactor(change.Distance), 0, 1) : 0;
        // Nothing changes while the camera stays in the city, or far from it.
        if (isOnMap == _isOnMap && way == _way)
            return;
        (_isOnMap, _way) = (isOnMap, way);
        Turn(fades);
        LayOut();
    }

    /// <summary>Clouds lie over the city as long as this is called in each frame, and part then.</summary>
    public void HideInClouds()
    {
        if (!_clouds.AreThere)
            return;
        _hiddenIn = GameClock.Frame;
        Cover(1);
        // Who calls has seen to that.
        _wholeFrames = WholeFrames;
    }

    /// <summary>City and picture have taken each other's place: nobody sees the rest, and no cloud stays behind.</summary>
    public void EndChange()
    {
        (_isFar, _isAwaited) = (_isOnMap, false);
        if (_cover > 0)
            Cover(0);
        if (_farView != (_isFar ? 1 : 0))
            SetFarView(_isFar ? 1 : 0);
    }

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        // A flight home may have been broken off, and the camera rests.
        if (MainBuilding is not null && _isOnMap != IsOnMap)
            OnZoomChanged(new ZoomChange(camera.PrevLod, camera.CurrentLod, camera.DistanceFromViewPoint));
        else if (_isAwaited)
            Turn(fades: true);
        DriveClouds();
    }

    // Wherever the camera stops, there is the city or its picture, and not half of both.
    private void Turn(bool fades)
    {
        var hasClouds = _clouds.AreThere;
        _isAwaited = _isOnMap != _isFar && fades && (MustWait(_isOnMap) || !hasClouds && _isOnMap && IsCityView);
        if (_isOnMap == _isFar || _isAwaited)
            return;
        _isFar = _isOnMap;
        if (!fades || !hasClouds)
        {
            Cover(0);
            SetFarView(_isFar ? 1 : 0);
        }
    }

    // Up to where they part on the way out they fill the screen, wherever that is over the city: the land around changes too. From farther away they lie
    // over the city.
    private void PlaceClouds()
    {
        var camera = CameraManager.Instance;
        var town = LogicalGridPositionData.Instance.GetLogicalGridPositionValue(Age)?.SizeX ?? 0;
        var (widest, view) = (MathF.Max(town, camera.BreadthOverHome), camera.ViewBox2D);
        var width = CloudsWidth * MathF.Min(widest, view.Width);
        _clouds.Owner.LocalScale = new Vector3(width, width, 1);
        var nearness = Math.Clamp(2 * FillingWidth - view.Width / widest, 0, 1);
        _clouds.Owner.Position = Vector3.Lerp(Owner.Position, new Vector3(view.Centre, Owner.Position.Z), nearness);
    }

    private void DriveClouds()
    {
        var far = _isFar ? 1 : 0;
        if (_farView == far && _cover == 0)
            return;
        var pace = _farView == far ? -1 / Opening : 1 / Closing;
        // Also clouds that stay closed drift.
        Cover(MustStayClosed(far) ? 1 : Math.Clamp(_cover + (float)GameClock.GetEvenDelta(LongestStep) * pace, 0, 1));
        if (_cover == 1 && _farView != far && !(_isFar && IsCityView))
            SetFarView(far);
    }

    // Until the camera has come to the other view, where the land around is another too, and all that is seen there can be drawn. From farther away
    // the clouds hide no more than the city.
    private bool MustStayClosed(float far)
    {
        if (GameClock.Frame <= _hiddenIn + 1)
            return true;
        if (_cover < 1 || _farView != far)
            return false;
        if (!_isFar && !IsCityView)
            return true;
        _wholeFrames = UISceneManager.IsViewWhole && Countryside.Current?.IsLaying != true ? _wholeFrames + 1 : 0;
        return FillsView && _wholeFrames < WholeFrames && !_patience.IsOver;
    }

    private void Cover(float part)
    {
        if (part == 1 && _cover < 1)
            (_patience, _wholeFrames) = (new ScenePatience(), 0);
        var isParting = part < _cover;
        _cover = part;
        if (part > 0)
            PlaceClouds();
        _clouds.Cover(part, FillsView);
        _isClouded.Value = part > (isParting ? Parted : Clouded);
    }

    // On the map each look stays for a moment until the other has come; only a picture that has left itself is nothing to wait behind.
    private bool MustWait(bool isFar)
    {
        if (IsThere(isFar) || IsCityView || CameraManager.Instance.IsEnteringCity || !isFar && !IsThere(isFar: true))
            return false;
        if (!_isAwaited)
            _latest = GameClock.RealTime + LongestWait;
        if (isFar)
            MainBuilding?.Visual.OrNull()?.ExpectFar();
        else
            Village.ExpectPictures();
        return GameClock.RealTime < _latest;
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
        GrowTemple();
        var layout = _farView < 1 ? 0 : _way;
        if (layout == _layout)
            return;
        _layout = layout;
        var look = VillageResource.Instance;
        var scale = layout == 0 ? look.MinDistanceScale : look.GetBuindingDistanceScale(CameraManager.Instance.DistanceFromViewPoint, Age);
        foreach (var one in _currentVillageObjects.Concat(ModelVillageObjects))
        {
            if (one.IsInvisible || one == MainBuilding)
                continue;
            one.ChangeBuildingLocalScale(scale);
            if (one.IsDragged)
                continue;
            var own = GridPositionToWorldPosition(one.GridPosition);
            one.SetWorldPosition(own + (Owner.Position - MiddleAbove(one) - own) * layout);
        }
    }

    // The temple in the picture is far larger than the city's own, which grows while they change: neither way does it jump to the other's size.
    private void GrowTemple()
    {
        var look = VillageResource.Instance;
        var scale = float.Lerp(look.MinDistanceScale, look.GetMaxDistanceScale(Age), _farView);
        if (MainBuilding is not { IsDragged: false } temple || temple.Owner.LocalScale.X == scale)
            return;
        var middle = GridPositionToWorldPosition(temple.GridPosition) + MiddleAbove(temple) / temple.Owner.LocalScale.X;
        temple.ChangeBuildingLocalScale(scale);
        temple.SetWorldPosition(Vector3.Lerp(middle, Owner.Position, _farView) - MiddleAbove(temple));
    }

    // From an object's lower corner to its middle.
    private static Vector3 MiddleAbove(VillageObject one) => new(0, GridPosition.HeightCriterion * one.Size * one.Owner.LocalScale.X, 0);
}
