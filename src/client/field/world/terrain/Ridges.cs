using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Draws the mountains that separate the areas, with the woods at their feet and the regions' landmarks between them. From far out the
/// mountains are fewer and larger.
/// </summary>
public sealed class Ridges : Component
{
    private const int SlopeOrder = -397;
    private const int WoodBehindOrder = -25;
    private const int MountainOrder = -24;
    private const int LandmarkOrder = -23;
    private const int WoodOrder = -22;

    // The `Swell` of a landmark. As the camera moves away, it enlarges landmarks faster than most mountains. See `StrewnDrawings.Mark`.
    private const float LandmarkSwell = 0.2f;

    // The mountains are drawn anew only when their size changes by at least this fraction.
    private const float LeastChange = 0.04f;

    // From afar mountains are enlarged, and fewer are shown. The fraction that is still shown is 1 divided by the factor of the enlargement
    // to the power of `ThinningPower`.
    private const float ThinningPower = 1.05f;

    // The slopes of earth below the mountains are no longer drawn when the camera is so far away that mountains are enlarged by this
    // factor.
    private const float SlopesGoneAt = 5;

    /// <summary>The factor by which mountains are drawn larger than their own size, by the camera's distance.</summary>
    internal static readonly Curve Growth = Curve.Lines(
        (2400, 1),
        (5000, 1.45f),
        (10_000, 2.7f),
        (20_000, 5.4f),
        (35_000, 9),
        (56_000, 11)
    );

    // The camera's distances that `FindCover` tries, from near to far.
    private static readonly float[] CoverDistances = [3200, 3800, 4500, 5500, 6500, 8000, 9500];

    // The greatest distance between a mountain and a position that it covers, in map units.
    private const float FarthestCover = 260;

    private (Area Ground, List<StrewnDrawings.Mark> Mountains)[] _ranges = [];
    private StrewnDrawings _mountains = null!,
        _slopes = null!,
        _sights = null!,
        _woods = null!,
        _woodsBehind = null!;
    private NearMountains? _near,
        _nearSights;
    private RockFaces? _faces,
        _crowns;
    private float _growth;

    /// <summary>The mountains of the map that is shown; null when there are none.</summary>
    public static Ridges? Current { get; private set; }

    /// <summary>Whether a plant of this radius would seem to stand on a mountain's rock when the camera is near.</summary>
    public static bool AreSeenAt(Vector2 place, float reach) => Current?._faces?.AreAt(place, reach) == true;

    /// <summary>Whether a plant at this position would be drawn over the crowns of the woods at a mountain's foot.</summary>
    public static bool HaveCrownsAt(Vector2 place) => Current?._crowns?.AreAt(place, 0) == true;

    /// <summary>
    /// Returns the least camera distance at which a mountain covers a marker at this position; `float.MaxValue` when none does. Mountains
    /// are drawn larger as the camera goes away. The marker keeps its size on the screen, so on the map it reaches `breadth` times the
    /// camera's distance to each side.
    /// </summary>
    public static float FindCover(Vector2 place, float breadth)
    {
        foreach (var distance in CoverDistances)
        {
            var growth = Growth.At(distance);
            var share = ShareAt(growth);
            foreach (var (ground, mountains) in Current?._ranges ?? [])
            {
                if (!ground.Contains(place))
                    continue;
                foreach (ref readonly var mountain in CollectionsMarshal.AsSpan(mountains))
                    if (
                        mountain.Rank < share
                        && Vector2.DistanceSquared(mountain.Place, place) < FarthestCover * FarthestCover
                        && RockFaces.Covers(mountain.Grown(growth, share), place, distance * breadth)
                    )
                        return distance;
            }
        }
        return float.MaxValue;
    }

    /// <summary>Returns the positions of the passes of the field that is shown.</summary>
    public static List<Vector2> FindPasses() => FindPasses(TerrainManager.Instance.CurrentFieldChangeTerrainData?.MapIndex ?? 0);

    public static List<Vector2> FindPasses(int mapIndex)
    {
        var spots = FieldMapResource.GetStaticSpotGroupNode(mapIndex, EFieldObjectType.Pass)?.SpotDataList ?? [];
        return [.. spots.Select(static spot => MathUtil.SwizzleXY(spot.Position))];
    }

    /// <summary>
    /// Returns the share of the mountains that is shown. The larger they are drawn, the fewer there are, so that each is seen whole.
    /// </summary>
    internal static float ShareAt(float growth) => MathF.Pow(growth, -ThinningPower);

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        var layout = TerrainManager.Instance.Landscape.Ridges;
        (_faces, _crowns) = (layout.Faces, layout.Crowns);
        _mountains = new StrewnDrawings(Owner, MountainOrder);
        _woods = new StrewnDrawings(Owner, WoodOrder, areWoods: true);
        _woodsBehind = new StrewnDrawings(Owner, WoodBehindOrder, areWoods: true);
        _sights = new StrewnDrawings(Owner, LandmarkOrder);
        StrewnDrawings.Mark[] landmarks =
        [
            .. map.Landmarks.Select(static one => new StrewnDrawings.Mark(
                one.Place,
                FieldSprites.Get(one.Sprite.Address)!,
                one.Size,
                0,
                Swell: LandmarkSwell
            )),
        ];
        foreach (var one in landmarks)
            _sights.Add([one]);
        _slopes = new StrewnDrawings(Owner, SlopeOrder);
        layout.Mountains.ForEach(_mountains.Add);
        _ranges = [.. layout.Mountains.Where(static range => range.Count > 0).Select(static range => (GroundAround(range), range))];
        _near = new NearMountains(Owner, MountainOrder, _mountains, [.. layout.Mountains.SelectMany(static ridge => ridge)]);
        _nearSights = new NearMountains(Owner, LandmarkOrder, _sights, landmarks);
        layout.Slopes.ForEach(_slopes.Add);
        layout.Woods.ForEach(_woods.Add);
        layout.WoodsBehind.ForEach(_woodsBehind.Add);
        CameraManager.Instance.OnZoomChanged.Listen(Life, change => Scale(change.Distance));
        Scale(CameraManager.Instance.DistanceFromViewPoint);
        Current = this;
    }

    protected override void OnFrame()
    {
        _near?.Follow();
        _nearSights?.Follow();
    }

    protected override void OnDestroyed()
    {
        if (Current == this)
            Current = null;
    }

    /// <summary>Loads the pictures of the mountains and landmarks in an area.</summary>
    public void ExpectPictures(Area area)
    {
        _mountains.ExpectPictures(area);
        _slopes.ExpectPictures(area);
        _sights.ExpectPictures(area);
    }

    /// <summary>
    /// Loads the finer pictures of the mountains and landmarks that are needed when the camera shows the area `view` from near.
    /// </summary>
    public void ExpectNear(Area view)
    {
        _near?.Expect(view);
        _nearSights?.Expect(view);
    }

    private static Area GroundAround(List<StrewnDrawings.Mark> range)
    {
        var (low, high) = (range[0].Place, range[0].Place);
        foreach (var mountain in range)
            (low, high) = (Vector2.Min(low, mountain.Place), Vector2.Max(high, mountain.Place));
        return Area.Between(low, high).Grown(FarthestCover);
    }

    private void Scale(float distance)
    {
        var growth = Growth.At(distance);
        var isSettled = growth == 1 ? _growth == 1 : MathF.Abs(growth - _growth) < _growth * LeastChange;
        if (isSettled)
            return;
        _growth = growth;
        _mountains.Scale(growth, ShareAt(growth));
        // Fades the slopes of earth below the mountains out as the camera moves away. From far out nobody sees the slopes' edges, and the
        // slopes would be painted over most of the land.
        var slopes = Math.Clamp((SlopesGoneAt - growth) / 2, 0, 1);
        _slopes.SetAlpha(slopes);
        if (slopes > 0)
            _slopes.Scale(growth, ShareAt(growth));
        _sights.Scale(growth, 1);
        _woods.Scale(growth, ShareAt(growth));
        _woodsBehind.Scale(growth, ShareAt(growth));
    }
}
