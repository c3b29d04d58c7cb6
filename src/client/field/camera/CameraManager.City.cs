using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// A city that the camera can be over. Its object has two circles at or below it, in the layer "CityCameraCollider": inside the one tagged
/// "Inner" the camera may come as near as it can, outside the one tagged "Outer" no nearer than on open ground, and between them it is
/// lifted little by little.
/// </summary>
public interface IViewedCity
{
    bool IsMine { get; }

    /// <summary>With the initials of the owner's alliance.</summary>
    string OwnerName => "";
}

/// <summary>Which city the camera is over, and which part of the map the server is asked about.</summary>
public sealed partial class CameraManager
{
    public const string CityCameraLayer = "CityCameraCollider";
    public const string InnerTag = "Inner";
    public const string OuterTag = "Outer";

    // The view point's cells, for which the server is asked.
    private const double CellPart = 0.01;

    private static readonly int CityCameraMask = Layers.Mask(CityCameraLayer);

    private readonly ReactiveProperty<IViewedCity?> _currentViewCity = new(null);
    private readonly AreaShape?[] _cityCircles = new AreaShape?[4];
    private Vector2 _viewPointOnFieldPreviousTick;

    // The distance that the player had chosen, and the one to which the city's edge has lifted the camera since.
    private (float From, float To)? _risen;

    /// <summary>Null outside the city view. Whoever places a building gives up when the city goes.</summary>
    public ReadOnlyReactiveProperty<IViewedCity?> CurrentViewCity => _currentViewCity;

    public bool IsCurrentViewCityMine => _currentViewCity.Value?.IsMine ?? false;

    /// <summary>The view point has come to another cell: time to ask the server what stands around this place.</summary>
    public Signal<(int X, int Y)> OnSyncChunk { get; } = new();

    public static (int X, int Y) GetChunkIndexFromWorldCoord(Vector2 point) => ((int)(point.X * CellPart), (int)(point.Y * CellPart));

    // On open ground the player comes no nearer than its closest level. The game itself may, for a city that is not there yet.
    private float NearestByHand =>
        FindCity(ViewPointOnField)?.Limit(ViewPointOnField) is { } limit ? NearestOverCity(limit) : Math.Max(_minDistance, NearestInField);

    private float NearestInField =>
        CameraSettingResource.Instance.LODSettingData.Get(CameraSettingResource.Instance.ClosestLODInField)?.MinDistanceFromViewPoint ?? 0;

    /// <summary>How much ground is seen across the screen from where the clouds over the city part on the way out.</summary>
    public float BreadthOverHome => Breadth * HeightOverHome;

    /// <summary>The camera stands over the player's city, as high as it can without seeing the map.</summary>
    public void StandOverCity()
    {
        if (MyCityPosition is not { } city)
            return;
        SetViewPointOnField(city);
        DistanceFromViewPoint = MathF.BitDecrement(NearestInField);
        Place();
    }

    private void TrySyncChunk()
    {
        if (
            MapSyncPaused.CurrentValue
            || IsFilterView
            || GetChunkIndexFromWorldCoord(_viewPoint) == GetChunkIndexFromWorldCoord(_viewPointOnFieldPreviousTick)
        )
            return;
        _viewPointOnFieldPreviousTick = _viewPoint;
        if (_field!.UseMapSync)
            OnSyncChunk.Raise(((int)_viewPoint.X, (int)_viewPoint.Y));
    }

    private void UpdateInCity()
    {
        var city = LODViewResource.IsVillageView(CurrentLod) ? FindCity(ViewPointOnField) : null;
        // Where a turned wheel leads is known to be allowed, and a city that has not appeared yet must not push the camera away.
        if (city is { } zone && _wheel is null)
            RiseOver(NearestOverCity(zone.Limit(ViewPointOnField)));
        else
            _risen = null;
        // A city that is pushed to the screen's edge is still the one that the player looks at.
        var staysInView = city?.View == _currentViewCity.Value;
        _currentViewCity.Value = staysInView || city?.Limit(ViewPointOnField) == 0 ? city?.View : null;
    }

    // Back towards the middle it comes down again to where the player had it, unless it was zoomed meanwhile.
    private void RiseOver(float nearest)
    {
        var distance = DistanceFromViewPoint;
        var chosen = _risen is var (from, to) && to == distance ? from : distance;
        DistanceFromViewPoint = Math.Max(nearest, chosen);
        _risen = DistanceFromViewPoint > chosen ? (chosen, DistanceFromViewPoint) : null;
    }

    private float NearestOverCity(float limit) => _minDistance + limit * (NearestInField - _minDistance);

    private CityZone? FindCity(Vector2 place)
    {
        AreaShape? inner = null,
            outer = null;
        foreach (var shape in _cityCircles.AsSpan(0, Areas.ShapesAt(place, _cityCircles, CityCameraMask)))
        {
            if (shape!.Owner.Tag == InnerTag)
                inner = shape;
            else if (shape.Owner.Tag == OuterTag)
                outer = shape;
        }
        if (inner is null && outer?.Owner.Parent is { } city)
            foreach (var child in city.Children)
                if (child.Tag == InnerTag)
                    inner = child.Find<AreaShape>();
        return inner is null
            ? null
            : new CityZone(inner.FindAbove<IViewedCity>(), inner.Bounds.Centre, inner.Bounds.Width / 2, (outer ?? inner).Bounds.Width / 2);
    }

    /// <summary>The two circles of a city.</summary>
    private readonly record struct CityZone(IViewedCity? View, Vector2 Centre, float Inner, float Outer)
    {
        /// <summary>
        /// How much of the camera's way down is closed at a place: nothing up to the inner circle, all of it at the outer one.
        /// </summary>
        public float Limit(Vector2 place) =>
            Math.Clamp(MathUtil.SafeDivide(Vector2.Distance(place, Centre) - Inner, Outer - Inner, 0), 0, 1);

        /// <summary>The nearest place with no greater limit.</summary>
        public Vector2 Within(Vector2 place, float limit)
        {
            var (way, reach) = (place - Centre, Inner + limit * (Outer - Inner));
            return way.Length() > reach ? Centre + Geometry.Direction(way) * reach : place;
        }
    }
}
