using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The beach with its surf, and what is seen from the map's edge beyond it: woods on the capes, rocks and boats in the water.</summary>
public sealed class Shore : Component
{
    private const int BeachOrder = -197,
        SurfOrder = -191,
        ShimmerOrder = -196,
        ThingOrder = -23;

    // From this distance of the camera on the beach widens with a power of it.
    private const float BeachWidth = 44,
        BeachGrowsFrom = 4000,
        BeachGrowth = 0.42f;

    // Units between two points of the beach, and how far it swings to each side of the shore.
    private const float BeachSpacing = 10,
        BeachSwing = 6.5f;

    // Units from a river's end to where it meets the shore, at most; and in widths of the river, from its middle: where the surf across its
    // mouth is whole, and where it has given way to the banks.
    private const float MouthReach = 260,
        SurfWhole = 0.82f,
        SurfEnd = 1.06f;

    // Units beyond the map's edge that are seen before it becomes a plan, and units between two places for a thing there.
    private const float InSight = 330,
        Spacing = 24;

    [Required]
    private Shimmer _shimmer = null!;

    private readonly List<GroundStrip> _beaches = [];
    private SceneObject _things = null!;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        foreach (var line in ShoreLines.Trace(map.Coast))
        {
            var way = Way.Through(line, BeachWidth, BeachSpacing);
            var sides = Enumerable.Range(0, way.Places.Length).Select(way.Across).ToArray();
            for (var i = 0; i < sides.Length; i++)
            {
                var place = way.Places[i];
                way.Places[i] += sides[i] * Noise.Swing(place, 34, 1) * BeachSwing;
                way.Widths[i] *= 1 + 0.2f * Noise.Swing(place, 47, 2);
            }
            _beaches.Add(new GroundStrip(Owner, way, "ground/coast", BeachOrder));
            // The river covers the beach at its mouth. There the surf goes on over its end.
            for (var i = 0; i < sides.Length; i++)
                way.Strengths[i] = Math.Clamp((SurfEnd - FromRivers(map, way.Places[i])) / (SurfEnd - SurfWhole), 0, 1);
            _beaches.Add(new GroundStrip(Owner, way, "ground/surf", SurfOrder));
            _shimmer.Add(
                [.. way.Places.Select((place, i) => place - sides[i] * BeachWidth * 0.7f).Where(static (_, i) => i % 3 == 0)],
                10,
                ShimmerOrder
            );
        }
        _things = new SceneObject("things", Owner);
        AddThings(map).Forget();
        CameraManager.Instance.DistanceFromViewPointReactive.Subscribe(Life, FollowZoom);
    }

    // In widths of the river whose mouth is nearest.
    private static float FromRivers(MapInfo map, Vector2 place)
    {
        var nearest = float.MaxValue;
        foreach (var river in map.Rivers)
        {
            var bed = river.Bed.Points;
            if (MathF.Min(Vector2.Distance(bed[0], place), Vector2.Distance(bed[^1], place)) < MouthReach)
                nearest = MathF.Min(nearest, bed.Min(point => Vector2.Distance(point, place)) / river.Width);
        }
        return nearest;
    }

    private void FollowZoom(float distance)
    {
        _things.Active = !CameraManager.Instance.IsFilterView;
        foreach (var beach in _beaches)
            beach.Widen(MathF.Pow(MathF.Max(distance / BeachGrowsFrom, 1), BeachGrowth));
    }

    // A row of pieces in a frame.
    private async Task AddThings(MapInfo map)
    {
        var drawings = new StrewnDrawings(_things, ThingOrder);
        var end = map.MapSize * map.ChunkSize + InSight;
        for (var y = -InSight; y < end; y += InSight)
        {
            for (var x = -InSight; x < end; x += InSight)
                if (MathF.Min(x, y) < 0 || MathF.Max(x, y) > end - 2 * InSight)
                    drawings.Add(FindThings(map, new Vector2(x, y)));
            await Wait.NextFrame(Life.Token);
        }
        drawings.Scale(1, 1);
    }

    private static IEnumerable<StrewnDrawings.Mark> FindThings(MapInfo map, Vector2 corner)
    {
        var chance = new Random((int)(corner.X * 31 + corner.Y));
        for (var y = 0f; y < InSight; y += Spacing)
        for (var x = 0f; x < InSight; x += Spacing)
        {
            var place = corner + new Vector2(x, y) + new Vector2(chance.NextSingle(), chance.NextSingle()) * Spacing / 2;
            var (address, size) = Choose(map, place, chance);
            if (FieldSprites.Get(address) is { } drawing && !TerrainManager.Instance.IsBare(place, 16))
                yield return new(place, drawing, size, 0);
        }
    }

    private static (string? Address, float Size) Choose(MapInfo map, Vector2 place, Random chance)
    {
        var height = map.Coast.HeightAt(place);
        var luck = chance.NextSingle();
        if (map.Coast.Beyond(place) < 4)
            return default;
        if (height is > -34 and < -2 && luck < 0.7f)
            return ($"map/skerry-{1 + chance.Next(2)}", 6 + luck * 9);
        if (height is > -90 and < -34 && luck < 0.09f)
            return ("map/ship", 11);
        if (height is > 4 and < 26)
            return (luck < 0.5f ? "map/rocks-forest-3" : "map/bushes", 5 + luck * 2);
        if (height < 30 || TerrainManager.Instance.IsRocky(place, 16))
            return default;
        var land = TerrainManager.Instance.GetLandAround(
            (int)MathF.Floor(place.X / map.ChunkSize),
            (int)MathF.Floor(place.Y / map.ChunkSize)
        );
        var isWooded = land.PlanWoods.Count > 0 && Noise.At(place / 70, 9) < 0.4f + land.PlanCover * 0.5f;
        return isWooded ? (land.PlanWoods[chance.Next(land.PlanWoods.Count)].Address, 4.8f) : default;
    }
}
