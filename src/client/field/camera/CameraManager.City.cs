using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>
/// A city that the camera can look into. Two circles around the city limit how near to the ground the camera may come. Within the inner
/// circle it may come nearest. Outside the outer circle it must stay as far away as over open ground. Between the circles the limit rises
/// gradually.
/// </summary>
public interface IViewedCity
{
    bool IsMine { get; }

    /// <summary>The owner's name with the initials of the owner's alliance.</summary>
    string OwnerName => "";
}

/// <summary>Finds the city that the camera looks into, and tells when the server has to be asked about another part of the map.</summary>
public sealed partial class CameraManager
{
    public const string CityCameraLayer = "CityCameraCollider";
    public const string InnerTag = "Inner";
    public const string OuterTag = "Outer";

    // Divides the map into cells of 100 x 100 map units. When the view point enters another cell, the server is asked for the objects
    // there.
    private const double CellPart = 0.01;

    private static readonly int CityCameraMask = Layers.Mask(CityCameraLayer);

    private readonly ReactiveProperty<IViewedCity?> _currentViewCity = new(null);
    private readonly AreaShape?[] _cityCircles = new AreaShape?[4];
    private Vector2 _viewPointOnFieldPreviousTick;

    // Set while a city keeps the camera farther away than the player chose: `From` is the distance that the player chose, `To` the present
    // one. Null otherwise.
    private (float From, float To)? _risen;

    /// <summary>The city that the camera looks into; null outside the city view.</summary>
    public ReadOnlyReactiveProperty<IViewedCity?> CurrentViewCity => _currentViewCity;

    public bool IsCurrentViewCityMine => _currentViewCity.Value?.IsMine ?? false;

    /// <summary>
    /// Raised with a position when the server must be asked for the objects around it. That is the view point's position when it enters
    /// another cell, and when a flight begins, each of several positions on its way.
    /// </summary>
    public Signal<(int X, int Y)> OnSyncChunk { get; } = new();

    public static (int X, int Y) GetChunkIndexFromWorldCoord(Vector2 point) => ((int)(point.X * CellPart), (int)(point.Y * CellPart));

    // The nearest distance from the ground to which the player may zoom here. Over a city the player may zoom in farther than over open
    // ground.
    private float NearestByHand =>
        FindCity(ViewPointOnField)?.Limit(ViewPointOnField) is { } limit ? NearestOverCity(limit) : Math.Max(_minDistance, NearestInField);

    private float NearestInField =>
        CameraSettingResource.Instance.LODSettingData.Get(CameraSettingResource.Instance.ClosestLODInField)?.MinDistanceFromViewPoint ?? 0;

    /// <summary>
    /// Map units seen across the screen when the camera has just left a city and the clouds open over the land around it.
    /// </summary>
    public float BreadthOverHome => Breadth * HeightOverHome;

    /// <summary>
    /// Places the camera over the player's city, at the greatest distance that still shows the city view and not the map.
    /// </summary>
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
        // While the wheel zooms, the camera is not raised: the wheel already keeps to the limits.
        if (city is { } zone && _wheel is null)
            RiseOver(NearestOverCity(zone.Limit(ViewPointOnField)));
        else
            _risen = null;
        // A city becomes the current one when the view point enters its inner circle, and remains the current one until the view point
        // leaves its outer circle.
        var staysInView = city?.View == _currentViewCity.Value;
        _currentViewCity.Value = staysInView || city?.Limit(ViewPointOnField) == 0 ? city?.View : null;
    }

    // Raises the camera to the `nearest` distance allowed here. When the view point comes back towards the city's middle, the camera
    // returns to the distance that the player had chosen, unless the distance was changed meanwhile.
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

    /// <summary>
    /// A city and the two circles around it that limit how near to the ground the camera may come: their common middle and their radii.
    /// </summary>
    private readonly record struct CityZone(IViewedCity? View, Vector2 Centre, float Inner, float Outer)
    {
        /// <summary>
        /// How far the city keeps the camera from the ground at a position. 0 lets the camera come nearest, within the inner circle. 1
        /// keeps it as far away as over open ground, outside the outer circle.
        /// </summary>
        public float Limit(Vector2 place) =>
            Math.Clamp(MathUtil.SafeDivide(Vector2.Distance(place, Centre) - Inner, Outer - Inner, 0), 0, 1);

        /// <summary>
        /// Returns the point nearest to `place` at which `Limit` is at most `limit`, so that the camera may come down there.
        /// </summary>
        public Vector2 Within(Vector2 place, float limit)
        {
            var (way, reach) = (place - Centre, Inner + limit * (Outer - Inner));
            return way.Length() > reach ? Centre + Geometry.Direction(way) * reach : place;
        }
    }
}
