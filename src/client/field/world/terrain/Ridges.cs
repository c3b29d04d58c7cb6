using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Draws the mountains that part the areas: high peaks along each ridge's line, lower ones on its flanks, on a band of rocky ground. They
/// leave a gap at each pass and each river. From far out there are fewer and larger ones.
/// </summary>
public sealed class Ridges : Component
{
    private const int GroundOrder = -200,
        MountainOrder = -24;

    // Units from one peak to the next, and peaks in a piece that is drawn only while in view.
    private const float Step = 19;
    private const int PiecePeaks = 24;

    // Units that a cell of the drawing takes, at least and at most.
    private static readonly (float Least, float Most) PeakSize = (13, 18),
        FlankSize = (7, 11);

    // Of the ridge's width: how far from the line the flanks stand.
    private const float FlankOffset = 0.3f;

    private const float PassGap = 34,
        RiverGap = 9;

    // Beyond this distance of the camera mountains grow with a power of it, in steps that can be seen.
    private const float GrowsFrom = 2400,
        Growth = 0.5f,
        SeenGrowth = 0.04f;

    // The rocky ground across a ridge: how far from the line, in parts of its width, and how strong it is there.
    private static readonly (float Offset, float Strength)[] GroundProfile = [(-1, 0), (-0.4f, 0.55f), (0.4f, 0.55f), (1, 0)];

    private readonly List<Vector2> _passes = [];
    private StrewnDrawings _mountains = null!;
    private float _growth;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.CurrentFieldChangeTerrainData is not { MapInfo: { } map } field)
            return;
        foreach (var spot in FieldMapResource.GetStaticSpotGroupNode(field.MapIndex, EFieldObjectType.Pass)?.SpotDataList ?? [])
            _passes.Add(MathUtil.SwizzleXY(spot.Position));
        _mountains = new StrewnDrawings(Owner, MountainOrder);
        // The same mountains for everybody.
        var chance = new Random(map.MapSize);
        foreach (var ridge in map.Ridges)
        {
            AddGround(ridge);
            AddMountains(ridge, chance);
        }
        CameraManager.Instance.OnZoomChanged.Listen(Life, change => Scale(change.Distance));
        Scale(CameraManager.Instance.DistanceFromViewPoint);
    }

    private void AddGround(Ridge ridge)
    {
        var stations = Walk(ridge).ToList();
        var origin = MathUtil.SwizzleXY(Owner.Position);
        var places = new List<Vector3>();
        var colours = new List<Color>();
        var indices = new List<int>();
        for (var i = 0; i < stations.Count; i++)
        {
            var (place, across) = stations[i];
            var isEnd = i == 0 || i == stations.Count - 1;
            var width = ridge.Width * (0.85f + 0.15f * MathF.Sin(i * 0.9f) * MathF.Sin(i * 0.37f));
            for (var band = 0; band < GroundProfile.Length; band++)
            {
                var corner = places.Count;
                var before = corner - GroundProfile.Length;
                if (i > 0 && band > 0)
                    indices.AddRange([before - 1, before, corner, before - 1, corner, corner - 1]);
                places.Add(new Vector3(place + across * GroundProfile[band].Offset * width - origin, 0));
                colours.Add(ridge.Ground.WithAlpha(isEnd ? 0 : GroundProfile[band].Strength));
            }
        }
        var mesh = SceneObject.Detached("foothills").Add(new WorldMesh { SortingOrder = GroundOrder });
        mesh.Set([.. places], [.. indices], colors: [.. colours]);
        mesh.Owner.Place(Owner);
    }

    private void AddMountains(Ridge ridge, Random chance)
    {
        var drawings = new List<Sprite>();
        while (FieldSprites.Get($"{ridge.Mountains}-{drawings.Count + 1}") is { } drawing)
            drawings.Add(drawing);
        if (drawings.Count == 0)
            return;
        foreach (var piece in Walk(ridge).Index().Chunk(PiecePeaks))
        {
            var marks = new List<StrewnDrawings.Mark>();
            foreach (var (index, (place, across)) in piece)
            {
                // Every fourth peak stays from afar, then every second, and the flanks go first.
                var rank = (index % 2) * 0.3f + (index / 2 % 2) * 0.15f;
                var flank = across * ridge.Width * FlankOffset;
                // Massifs and saddles follow one another.
                var height = 1.1f + 0.3f * MathF.Sin(index * 0.33f) + 0.2f * MathF.Sin(index * 0.13f + 1);
                Put(
                    place + across * ridge.Width * 0.16f * MathF.Sin(index * 0.5f),
                    (PeakSize.Least * height, PeakSize.Most * height),
                    rank
                );
                Put(place + flank, FlankSize, 0.6f + chance.NextSingle() * 0.3f);
                Put(place - flank, FlankSize, 0.6f + chance.NextSingle() * 0.3f);
            }
            _mountains.Add(marks);

            void Put(Vector2 place, (float Least, float Most) size, float rank)
            {
                place += new Vector2(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f) * Step / 2;
                var drawing = drawings[chance.Next(drawings.Count)];
                if (!IsGap(place))
                    marks.Add(new(place, drawing, float.Lerp(size.Least, size.Most, chance.NextSingle()), rank));
            }
        }
    }

    private bool IsGap(Vector2 place) =>
        _passes.Exists(pass => Vector2.Distance(pass, place) < PassGap) || TerrainManager.Instance.IsBare(place, RiverGap);

    /// <summary>Places along the ridge, a step apart, each with the direction across it.</summary>
    private static IEnumerable<(Vector2 Place, Vector2 Across)> Walk(Ridge ridge)
    {
        var points = ridge.Bed.Points;
        var next = 0f;
        for (var i = 1; i < points.Length; i++)
        {
            var length = Vector2.Distance(points[i - 1], points[i]);
            var along = (points[i] - points[i - 1]) / length;
            for (; next < length; next += Step)
                yield return (points[i - 1] + along * next, new Vector2(-along.Y, along.X));
            next -= length;
        }
    }

    private void Scale(float distance)
    {
        var growth = MathF.Pow(MathF.Max(distance / GrowsFrom, 1), Growth);
        var isSettled = growth == 1 ? _growth == 1 : MathF.Abs(growth - _growth) < _growth * SeenGrowth;
        if (isSettled)
            return;
        _growth = growth;
        _mountains.Scale(growth, 1 / growth);
    }
}
