using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// A city that the camera can be over. Its object has two circles at or below it, in the layer "CityCameraCollider": inside the one tagged "Inner" the camera may come as near as it can, outside the one tagged "Outer" no nearer than on open ground, and between them it is lifted little by little.
public interface IViewedCity
{
    bool IsMine { get; }

    /// With the initials of the owner's alliance.
    string OwnerName => "";
}

/// Which city the camera is over, and which part of the map the server is asked about.
public sealed partial class CameraManager
{
    public const string CityCameraLayer = "CityCameraCollider", InnerTag = "Inner", OuterTag = "Outer";

    // The view point's cells, for which the server is asked.
    private const double CellPart = 0.01;

    private static readonly int CityCameraMask = Layers.Mask(CityCameraLayer);

    private readonly ReactiveProperty<IViewedCity?> _currentViewCity = new(null);
    private readonly AreaShape?[] _cityCircles = new AreaShape?[4];
    private Vector2 _viewPointOnFieldPreviousTick;
    private AreaCircle? _inner, _outer;

    /// Null outside the city view. Whoever places a building gives up when the city goes.
    public ReadOnlyReactiveProperty<IViewedCity?> CurrentViewCity => _currentViewCity;

    public bool IsCurrentViewCityMine => _currentViewCity.Value?.IsMine ?? false;

    /// The view point has come to another cell: time to ask the server what stands around this place.
    public Signal<(int X, int Y)> OnSyncChunk { get; } = new();

    public static (int X, int Y) GetChunkIndexFromWorldCoord(Vector2 point) => ((int)(point.X * CellPart), (int)(point.Y * CellPart));

    // On open ground the player comes no nearer than its closest level. The game itself may, for a city that is not there yet.
    private float NearestByHand
    {
        get
        {
            FindCityCircles();
            return _inner is null && _outer is null ? Math.Max(_minDistance, NearestInField) : _minDistance;
        }
    }

    private float NearestInField => CameraSettingResource.Instance?.LODSettingData.Get(CameraSettingResource.Instance.ClosestLODInField)?.MinDistanceFromViewPoint ?? 0;

    private void TrySyncChunk()
    {
        if (MapSyncPaused.CurrentValue || IsFilterView || GetChunkIndexFromWorldCoord(_viewPoint) == GetChunkIndexFromWorldCoord(_viewPointOnFieldPreviousTick)) return;
        _viewPointOnFieldPreviousTick = _viewPoint;
        if (_field!.UseMapSync) OnSyncChunk.Raise(((int)_viewPoint.X, (int)_viewPoint.Y));
    }

    private void UpdateInCity()
    {
        if (LODViewResource.IsVillageView(CurrentLod)) FindCityCircles();
        else _inner = _outer = null;
        // The limit stays as it is: a city that has not appeared yet must not push the camera away.
        if (_inner is not null || _outer is not null)
        {
            _minDistance = NearestOverCity();
            if (DistanceFromViewPoint < _minDistance) DistanceFromViewPoint = _minDistance;
        }
        _currentViewCity.Value = _inner?.FindAbove<IViewedCity>();
    }

    private void FindCityCircles()
    {
        _inner = _outer = null;
        var count = Areas.ShapesAt(ViewPointOnField, _cityCircles, CityCameraMask);
        foreach (var shape in _cityCircles.AsSpan(0, count))
        {
            if (shape!.Owner.Tag == InnerTag) _inner = shape as AreaCircle;
            else if (shape.Owner.Tag == OuterTag) _outer = shape as AreaCircle;
        }
    }

    private float NearestOverCity()
    {
        if (_inner is not null) return _minDistanceInSheet;
        if (_outer!.Owner.Parent?.FindAllBelow<AreaCircle>().Find(static circle => circle.Owner.Tag == InnerTag) is not { } inner) return _minDistance;
        var (from, to) = (inner.Bounds.Width / 2, _outer.Bounds.Width / 2);
        var way = MathUtil.SafeDivide(Vector2.Distance(inner.Centre, ViewPointOnField) - from, to - from, 1);
        return _minDistanceInSheet + way * (NearestInField - _minDistanceInSheet);
    }
}
