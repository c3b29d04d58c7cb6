using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// A change of the camera's distance. `Previous` is the level before the latest change of level, so it differs from `Current` also while
/// the level stays.
/// </summary>
public readonly record struct ZoomChange(ELevelOfDetail Previous, ELevelOfDetail Current, float Distance);

/// <summary>
/// Distance and zoom levels. Three notices tell of them: `OnZoomChanged` at each change of the distance, `AddLODChangedListener` at each
/// new level that is not passed in flight, `CurrentLodReactive` at each new level, a little later.
/// </summary>
public sealed partial class CameraManager
{
    // Of the signs over the map. Above them are the arrow to the player's city and what belongs to fights.
    private const int LastNameOrder = 6;

    private readonly ReactiveProperty<float> _distance = new(0);
    private readonly ListenerObserver<ELevelOfDetail> _onLODChanged = new();
    private float _minDistance,
        _maxDistance;

    public Signal<ZoomChange> OnZoomChanged { get; } = new();

    /// <summary>Reaches its listeners in the frame's spare time: for views that look different at each level.</summary>
    public ThrottlingSubject<ELevelOfDetail> CurrentLodReactive { get; } = new();

    public ELevelOfDetail CurrentLod { get; private set; }
    public ELevelOfDetail PrevLod { get; private set; }

    /// <summary>The level that the listeners of `AddLODChangedListener` know of.</summary>
    public ELevelOfDetail LodBeforePropagation { get; private set; }

    /// <summary>At once; the filter view's own manager follows within a second.</summary>
    public bool IsFilterView { get; private set; }

    /// <summary>The lens's angle in degrees.</summary>
    public float FOV => MainCamera.OrNull()?.Angle ?? 7;

    public ReadOnlyReactiveProperty<float> DistanceFromViewPointReactive => _distance;

    /// <summary>Held within the field's limits. 0 before the first field.</summary>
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

    /// <summary>From 0, as near as the field allows, to 1.</summary>
    public float DistanceFromViewPointRatio => MathUtil.SafeDivide(DistanceFromViewPoint - _minDistance, _maxDistance - _minDistance, 1);

    /// <summary>How far a distance is through its level, from 0 to 1.</summary>
    public float GetRatioByDistance(float distance) =>
        CameraSettingResource.Instance.FindLodSettingOrLast(distance).Value is { } band ? Ratio(band, distance) : 0;

    public ELevelOfDetail GetLODByDistance(float distance) => CameraSettingResource.Instance.FindLodSettingOrLast(distance).Key;

    /// <summary>Called at once with each new level, but while the camera is locked or on its way only once, at the end.</summary>
    public ComponentListenerHandleBase AddLODChangedListener(Action<ELevelOfDetail> listener) => _onLODChanged.AddListener(listener);

    /// <summary>What is nearer or farther does not count as in view.</summary>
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
            // From near places are models among flowers and brooks, from farther out icons, and then all is a plan.
            if (
                LODViewResource.IsFilterView(level) != IsFilterView
                || LODViewResource.IsFieldMinimalizeView(level) != LODViewResource.IsFieldMinimalizeView(CurrentLod)
            )
                WorldView.Current.FadeLook("Floating", LastNameOrder, isNearing: level < CurrentLod, IsLookComing);
            PrevLod = CurrentLod;
            CurrentLod = level;
            CurrentLodReactive.OnNext(level);
            AnnounceLevel();
            ApplyLevel();
        }
        OnZoomChanged.Raise(new ZoomChange(PrevLod, level, distance));
    }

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
