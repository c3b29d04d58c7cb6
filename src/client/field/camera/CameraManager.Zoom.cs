using R3;

namespace Verdanth;

/// <summary>
/// A change of the camera's distance. `Previous` is the level before the latest change of level, so it differs from `Current` even when
/// this change stays within one level.
/// </summary>
public readonly record struct ZoomChange(ELevelOfDetail Previous, ELevelOfDetail Current, float Distance);

/// <summary>
/// The camera's distance and its zoom level. Listeners can learn of changes in three ways: `OnZoomChanged` tells of each change of the
/// distance, `AddLODChangedListener` of each new level, but after a flight only of the last one, and `CurrentLodReactive` of each new
/// level, a little later.
/// </summary>
public sealed partial class CameraManager
{
    // The highest sorting order of the name tags over the map. These tags fade when the map changes between models and icons, or to the
    // farthest zoom. Whatever has a higher order, such as the arrow to the player's city, doesn't fade.
    private const int HighestTagOrder = 6;

    private readonly ReactiveProperty<float> _distance = new(0);
    private readonly ListenerObserver<ELevelOfDetail> _onLODChanged = new();
    private float _minDistance,
        _maxDistance;

    public Signal<ZoomChange> OnZoomChanged { get; } = new();

    /// <summary>
    /// Tells its listeners of each new zoom level, but only in a frame that has time to spare. Meant for objects that look different at
    /// each level.
    /// </summary>
    public ThrottlingSubject<ELevelOfDetail> CurrentLodReactive { get; } = new();

    public ELevelOfDetail CurrentLod { get; private set; }
    public ELevelOfDetail PrevLod { get; private set; }

    /// <summary>The zoom level of which the listeners of `AddLODChangedListener` were told most recently.</summary>
    public ELevelOfDetail LodBeforePropagation { get; private set; }

    /// <summary>
    /// Whether the map is shown at the farthest zoom. This changes at once with the zoom level, but when the camera comes nearer, the
    /// markers stay until the icons of the nearer map are there.
    /// </summary>
    public bool IsFilterView { get; private set; }

    /// <summary>The angle of the camera's view, in degrees.</summary>
    public float FOV => MainCamera.OrNull()?.Angle ?? 7;

    public ReadOnlyReactiveProperty<float> DistanceFromViewPointReactive => _distance;

    /// <summary>Map units from the camera to the view point, held within the field's limits. 0 before the first field.</summary>
    public float DistanceFromViewPoint
    {
        get => _distance.Value;
        set
        {
            if (float.IsNaN(value))
                return;
            _distance.Value = Math.Clamp(value, _minDistance, _maxDistance);
            ApplyFieldOfView();
        }
    }

    /// <summary>The distance within the field's limits: 0 at the nearest, 1 at the farthest.</summary>
    public float DistanceFromViewPointRatio => MathUtil.SafeDivide(DistanceFromViewPoint - _minDistance, _maxDistance - _minDistance, 1);

    /// <summary>Returns where a distance lies within its zoom level: 0 at the level's near end, 1 at its far end.</summary>
    public float GetRatioByDistance(float distance) =>
        CameraSettingResource.Instance.FindLodSettingOrLast(distance).Value is { } band ? Ratio(band, distance) : 0;

    public ELevelOfDetail GetLODByDistance(float distance) => CameraSettingResource.Instance.FindLodSettingOrLast(distance).Key;

    /// <summary>
    /// Adds a listener that is called at once with each new level. While the camera is locked or flies, it is called only once, at the end.
    /// </summary>
    public ComponentListenerHandleBase AddLODChangedListener(Action<ELevelOfDetail> listener) => _onLODChanged.AddListener(listener);

    /// <summary>Sets the nearest and the farthest distance from the camera at which things are drawn.</summary>
    public void ChangeNearFar(float near, float far)
    {
        if (MainCamera.IsAlive())
            (MainCamera.Near, MainCamera.Far) = (near, far);
    }

    private void UpdateLod(float distance)
    {
        var level = GetLODByDistance(distance);
        if (level != CurrentLod)
        {
            // From near by, the map's objects are drawn as models, from farther away as icons, and at the farthest zoom as markers. The old
            // drawing fades into the new one.
            if (
                LODViewResource.IsFilterView(level) != IsFilterView
                || LODViewResource.IsFieldMinimalizeView(level) != LODViewResource.IsFieldMinimalizeView(CurrentLod)
            )
                WorldView.Current.FadeLook("Floating", HighestTagOrder, isNearing: level < CurrentLod, IsLookComing);
            PrevLod = CurrentLod;
            CurrentLod = level;
            CurrentLodReactive.OnNext(level);
            AnnounceLevel();
            ApplyLevel();
        }
        OnZoomChanged.Raise(new ZoomChange(PrevLod, level, distance));
    }

    // Whether parts of the map at the new zoom level, such as its terrain or its icons, have yet to appear.
    private static bool IsLookComing() =>
        !TerrainManager.Instance.IsLaid || MapPlan.Current is { AwaitsMap: true } || FilterViewManager.Instance.StandsForMap;

    private void ApplyLevel()
    {
        if (CameraSettingResource.Instance.LODSettingData.Get(CurrentLod) is { } band)
            ChangeNearFar(band.NearClipPlane, band.FarClipPlane);
        IsFilterView = LODViewResource.IsFilterView(CurrentLod);
        (string Layer, int Order, int? Firm)? still = null;
        if (LODViewResource.IsVillageView(CurrentLod))
            (WorldView.Current.Mode, still) = (ViewMode.City, ("Default", Castle.LastStillOrder, Castle.LastFirmOrder));
        else if (LODViewResource.IsFieldView(CurrentLod))
            (WorldView.Current.Mode, still) = (ViewMode.Field, ("Default", Field.LastStillOrder, null));
        else if (LODViewResource.IsFieldMinimalizeView(CurrentLod))
            (WorldView.Current.Mode, still) = (ViewMode.FarField, ("Default", Field.LastStillOrder, null));
        else if (IsFilterView)
            (WorldView.Current.Mode, still) = (ViewMode.Strategic, ("Default", int.MaxValue, null));
        WorldView.Current.StillUpTo = still;
    }

    private void AnnounceLevel()
    {
        if (CameraLocked || MapSyncPaused.CurrentValue || LodBeforePropagation == CurrentLod)
            return;
        LodBeforePropagation = CurrentLod;
        _onLODChanged.Invoke(CurrentLod);
    }

    private void ApplyFieldOfView()
    {
        if (!MainCamera.IsAlive() || CameraSettingResource.Instance.LODSettingData.Get(CurrentLod) is not { } band)
            return;
        MainCamera.Angle = band.MinFOV + (band.MaxFOV - band.MinFOV) * Math.Clamp(Ratio(band, DistanceFromViewPoint), 0, 1);
    }

    private static float Ratio(CameraSettingResource.LODSetting band, float distance) =>
        MathUtil.SafeDivide(distance - band.MinDistanceFromViewPoint, band.MaxDistanceFromViewPoint - band.MinDistanceFromViewPoint, 0);
}
