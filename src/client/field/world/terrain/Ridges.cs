using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Draws the mountains that part the areas, with the woods at their feet. From far out there are a few large ones. The regions' landmarks stand
/// between them, and grow as they do.
/// </summary>
public sealed class Ridges : Component
{
    private const int SlopeOrder = -397;
    private const int WoodBehindOrder = -25;
    private const int MountainOrder = -24;
    private const int LandmarkOrder = -23;
    private const int WoodOrder = -22;

    // How much faster than the mountains a landmark grows.
    private const float LandmarkSwell = 0.2f;

    // A change of the mountains' size that can be seen.
    private const float SeenGrowth = 0.04f;

    private const float Thinning = 1.05f;

    // How large mountains are when the slopes below them have faded.
    private const float SlopesUntil = 5;

    /// <summary>How many times their own size mountains have by the camera's distance.</summary>
    internal static readonly Curve Growth = Curve.Lines(
        (2400, 1),
        (5000, 1.45f),
        (10_000, 2.7f),
        (20_000, 5.4f),
        (35_000, 9),
        (56_000, 11)
    );

    // The camera's distances at which it is asked whether a mountain covers a place beside it, and how many units away one may stand that does.
    private static readonly float[] Stages = [3200, 3800, 4500, 5500, 6500, 8000, 9500];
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

    /// <summary>Those of the map that is shown. Null where none stand.</summary>
    public static Ridges? Current { get; private set; }

    /// <summary>Whether a plant that reaches so far would stand on the rock of a mountain that is seen from near.</summary>
    public static bool AreSeenAt(Vector2 place, float reach) => Current?._faces?.AreAt(place, reach) == true;

    /// <summary>Whether a plant there would lie on the treetops of the woods at a mountain's foot.</summary>
    public static bool HaveCrownsAt(Vector2 place) => Current?._crowns?.AreAt(place, 0) == true;

    /// <summary>
    /// From which distance of the camera on a mountain, which has grown, stands where something else does that is seen `breadth` of the distance wide
    /// to each side. More than any distance when none does.
    /// </summary>
    public static float FindCover(Vector2 place, float breadth)
    {
        foreach (var distance in Stages)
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

    /// <summary>Those of the field that is shown.</summary>
    public static List<Vector2> FindPasses() => FindPasses(TerrainManager.Instance.CurrentFieldChangeTerrainData?.MapIndex ?? 0);

    public static List<Vector2> FindPasses(int mapIndex)
    {
        var spots = FieldMapResource.GetStaticSpotGroupNode(mapIndex, EFieldObjectType.Pass)?.SpotDataList ?? [];
        return [.. spots.Select(static spot => MathUtil.SwizzleXY(spot.Position))];
    }

    /// <summary>The share of mountains that are shown: from afar there are fewer for each of their sizes, so that each is seen whole.</summary>
    internal static float ShareAt(float growth) => MathF.Pow(growth, -Thinning);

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

    /// <summary>Asks for the pictures of the mountains and landmarks in an area.</summary>
    public void ExpectPictures(Area area)
    {
        _mountains.ExpectPictures(area);
        _slopes.ExpectPictures(area);
        _sights.ExpectPictures(area);
    }

    /// <summary>The same for what is seen of them from near.</summary>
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
        var isSettled = growth == 1 ? _growth == 1 : MathF.Abs(growth - _growth) < _growth * SeenGrowth;
        if (isSettled)
            return;
        _growth = growth;
        _mountains.Scale(growth, ShareAt(growth));
        // Farther out their edges are not seen, and they would be painted over most of the land.
        var slopes = Math.Clamp((SlopesUntil - growth) / 2, 0, 1);
        _slopes.SetAlpha(slopes);
        if (slopes > 0)
            _slopes.Scale(growth, ShareAt(growth));
        _sights.Scale(growth, 1);
        _woods.Scale(growth, ShareAt(growth));
        _woodsBehind.Scale(growth, ShareAt(growth));
    }
}
