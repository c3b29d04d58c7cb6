using System.Numerics;
using R3;

namespace Verdanth;

// The change from the city to the picture that the map has of it, and back, as the camera moves away or comes near. Clouds hide the change.
public sealed partial class BuildingTiler
{
    // How long the change between city and map waits for drawings that are not loaded yet.
    private const double LongestWaitSeconds = 1.5;

    // How long the clouds take to close and to open.
    private const float ClosingSeconds = 0.2f;
    private const float OpeningSeconds = 0.6f;

    // Longest time by which the clouds move in one frame, so that they don't jump after a long one.
    private const float LongestStepSeconds = 0.05f;

    // How far the clouds have closed (0 to 1) when everything that hangs over buildings and map is hidden.
    private const float HideAtCover = 0.1f;

    // How far the clouds are still closed (0 to 1) when everything that hangs over buildings and map is shown again.
    private const float ShowAtCover = 0.6f;

    // Width of the clouds, as a multiple of the city's or the screen's width: they also hide the fields and the screen's corners.
    private const float CloudsWidth = 1.25f;

    // How many frames in a row must have all their pictures before the clouds open. In the first frames it is not known yet which pictures
    // the view needs.
    private const int NeededWholeFrames = 3;

    // Clouds fill the screen when the view is no wider than this many times the clouds' width.
    private const float FillingWidth = 1.5f;

    [Required]
    private TownClouds _clouds;

    private readonly ReactiveProperty<bool> _isClouded = new(false);

    /// <summary>Whether clouds hide the city, so that nothing is shown over it.</summary>
    public ReadOnlyReactiveProperty<bool> IsClouded => _isClouded;

    // How far the camera is through the zoom level `EventLOD`, and how far the buildings have moved to the city's middle, from 0 to 1.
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

    /// <summary>
    /// Whether the camera must wait before it crosses from city to map or back, until the clouds that hide the change have closed.
    /// </summary>
    public bool IsClosing =>
        IsActive && MainBuilding is not null && _clouds.AreThere && _cover < 1 && (_isOnMap != IsOnMap || _farView != (_isFar ? 1 : 0));

    /// <summary>Whether the camera is on its way into the city, but still sees the map, since the clouds have not closed.</summary>
    public bool IsWayInSeen => IsActive && MainBuilding is not null && _farView == 1 && _cover < 1 && !IsOnMap;

    // Whether the map's picture of the city should be shown. While the camera flies to the player's city, the city itself is shown. The
    // result changes as soon as the camera begins to leave or enter the city, so that the clouds have time to close.
    private bool IsOnMap
    {
        get
        {
            var camera = CameraManager.Instance;
            return IsCityView ? _isMyVillage && camera.IsLeavingCity : !_isMyVillage || !camera.IsLandingInCity && !camera.IsEnteringCity;
        }
    }

    /// <summary>
    /// Adapts the city to the camera's distance. `fades` is false when the city has just been built: its look is set at once then.
    /// </summary>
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

    /// <summary>Covers the city with clouds for as long as this is called in each frame. Then they open.</summary>
    public void HideInClouds()
    {
        if (!_clouds.AreThere)
            return;
        _hiddenIn = GameClock.Frame;
        Cover(1);
        // The caller has already waited for all pictures.
        _wholeFrames = NeededWholeFrames;
    }

    /// <summary>Ends the change between city and map at once, without clouds, since the city is no longer seen.</summary>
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
        // When a flight to the city is broken off, `IsOnMap` changes. If the camera then stands still, no zoom calls `OnZoomChanged`.
        if (MainBuilding is not null && _isOnMap != IsOnMap)
            OnZoomChanged(new ZoomChange(camera.PrevLod, camera.CurrentLod, camera.DistanceFromViewPoint));
        else if (_isAwaited)
            Turn(fades: true);
        DriveClouds();
    }

    // Begins the change to what `_isOnMap` asks for, once its pictures are loaded. Wherever the camera stops, either the city or its
    // picture is shown, and not half of both.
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

    // Places the clouds: over the city only, or over the whole screen when the camera is near and also sees the land around change.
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
        var pace = _farView == far ? -1 / OpeningSeconds : 1 / ClosingSeconds;
        // Clouds that stay closed are updated too, so that they drift.
        Cover(MustStayClosed(far) ? 1 : Math.Clamp(_cover + (float)GameClock.GetEvenDelta(LongestStepSeconds) * pace, 0, 1));
        if (_cover == 1 && _farView != far && !(_isFar && IsCityView))
            SetFarView(far);
    }

    // Whether closed clouds must not open yet. On the way into the city they stay closed until the camera is near enough to see the city
    // itself. Clouds that fill the screen also wait until everything in view can be drawn.
    private bool MustStayClosed(float far)
    {
        if (GameClock.Frame <= _hiddenIn + 1)
            return true;
        if (_cover < 1 || _farView != far)
            return false;
        if (!_isFar && !IsCityView)
            return true;
        _wholeFrames = UISceneManager.IsViewWhole && Countryside.Current?.IsLaying != true ? _wholeFrames + 1 : 0;
        return FillsView && _wholeFrames < NeededWholeFrames && !_patience.IsOver;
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
        _isClouded.Value = part > (isParting ? ShowAtCover : HideAtCover);
    }

    // Whether the change between city and map must wait for drawings. The change to the city does not wait if the map's picture of the city
    // cannot be shown meanwhile.
    private bool MustWait(bool isFar)
    {
        if (IsThere(isFar) || IsCityView || CameraManager.Instance.IsEnteringCity || !isFar && !IsThere(isFar: true))
            return false;
        if (!_isAwaited)
            _latest = GameClock.RealTime + LongestWaitSeconds;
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
            else
                one.EnableByCollision(far < 1);
        }
        Village.Castle?.SetFarView(far);
        LayOut();
    }

    // Moves the buildings towards the city's middle as the camera rises, while the map's picture hides them.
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

    // Scales the temple during the change between city and map. Otherwise it would jump to the size that it has in the map's picture.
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

    // Returns the way from an object's lower corner to its middle.
    private static Vector3 MiddleAbove(VillageObject one) => new(0, GridPosition.HeightCriterion * one.Size * one.Owner.LocalScale.X, 0);
}
