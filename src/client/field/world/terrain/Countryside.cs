using System.Numerics;

namespace Verdanth;

/// <summary>
/// The plants around a city when the camera is near: flowers, single bushes, and the map's woods tree by tree. They are as large and as
/// fine as those in the city. Each position always has the same plants. From farther away the chunks' own, larger plants are shown, and
/// this class only adds flowers and grass between them. These are larger and fewer the farther away the camera is.
/// </summary>
public sealed class Countryside : Component
{
    private const int LowOrder = -64;
    private const int TallOrder = Castle.LastStillOrder;

    // The side of a tile of plants, in map units.
    private const float TileSize = 16;

    // Plants are created up to this distance beyond each edge of the screen, as a fraction of the width or height that the camera sees.
    private const float LaidBeyondView = 0.35f;

    // Plants must reach at least this far beyond the screen's edge, as a fraction of the visible width or height. The still landscape is
    // cached in a picture slightly larger than the screen, and a plant that appeared inside it would force a repaint.
    private const float LeastBeyondView = 0.2f;

    // The plants of this many tiles may be created in a frame.
    private const int TilesInFrame = 4;

    // How many frames pass between two checks for soldiers among the trees.
    private const int FramesBetweenChecks = 6;

    // The distance between two positions for plants, across and up the map, in map units.
    private static readonly Vector2 LowStep = new(1.5f, 0.9f);

    // The distance between two positions for groups of trees, across and up the map, in map units.
    private static readonly Vector2 WoodStep = new(2.3f, 1.15f);

    // At the farthest zoom level at which this class adds plants, they are this many times as large and as far apart as when the camera is
    // near. At that level only sand and snow get plants, since few of the chunks' own plants grow there.
    private const float BareOnlyCoarseness = 4.8f;

    // Unless the camera is near, only this fraction of the positions that `Places` returns can get a plant, since the chunks' own plants
    // are shown, too.
    private const float PlantShareFarOut = 0.35f;

    // When the camera is near, each of the chunks' groups of trees is drawn as a round wood with this radius, in map units.
    private const float WoodRadius = 7.8f;

    // How far the edge of a wood strays from `WoodRadius`, in map units.
    private const float EdgeStraying = 2;

    // Cells from a city's wall within which this class adds no woods, since the city draws woods and fields of its own there.
    private const float TownWoodCells = 20;

    // Cells from a city's wall within which this class adds no flowers or other low plants, since the city draws its own there.
    private const float TownLawnCells = 3;

    // A city draws plants of its own up to this distance from its middle, in map units.
    private const float TownReach = 62;

    // Map units from the middle of a road that stay free of plants.
    private const float RoadRoom = 1.3f;

    // Plants keep this distance from the middle of a river's deep water, in halves of the width at which that water is drawn.
    private const float RiverRoomFactor = 1.1f;

    // Map units from the sea that stay free of plants.
    private const float ShoreRoom = 26;

    // A small stream or a track may be drawn up to this many map units away from its line in the map data. Plants keep that much more
    // distance.
    private const float TraceStraying = 9;

    private readonly Dictionary<(int X, int Y), List<WorldSprite>> _tiles = [];
    private readonly Stack<WorldSprite> _spare = [];
    private readonly List<(int X, int Y)> _gone = [];

    // The plants that give way to soldiers, by their sprites.
    private readonly Dictionary<WorldSprite, Grove> _groves = [];
    private SceneObject _plants = null!;
    private ChunkWoods? _woods;

    // The area, a little larger than what the camera sees, whose plants have been created.
    private Area _laid;
    private bool _isLaying;
    private float _growth = 1,
        _coarseness = 1;
    private IReadOnlyList<Town> _towns = [];
    private int _frame;

    // Whether some plants are fading out to make way for soldiers, or fading in again.
    private bool _makesWay;

    /// <summary>
    /// What affects the plants of a tile. `IsOpen` is true when the tile is far from mountains, small streams, tracks and the sea.
    /// </summary>
    private readonly record struct Ground(
        List<(Vector2 Place, string Kind)> Stands,
        List<(Vector2 From, Vector2 To, float Room)> Courses,
        List<Town> Towns,
        bool IsOpen
    );

    private float Side => TileSize * _coarseness;

    /// <summary>The plants of the map that is shown; null when the map has none.</summary>
    public static Countryside? Current { get; private set; }

    /// <summary>Whether more plants are being created.</summary>
    public bool IsLaying => _isLaying;

    protected override void OnCreated()
    {
        Current = this;
        _plants = new SceneObject("plants", Owner) { Active = false };
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        _woods = new ChunkWoods(map, areNear: true);
        CameraManager.Instance.OnFlight.Listen(Life, Expect);
    }

    protected override void OnDestroyed()
    {
        if (Current == this)
            Current = null;
    }

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        var coarseness = _woods is null ? 0 : CoarsenessAt(camera.CurrentLod);
        _plants.Active = coarseness > 0;
        if (coarseness == 0)
            return;
        var growth = Grove.GrowthAt(camera.DistanceFromViewPoint);
        var hasGrown = growth != _growth;
        _growth = growth;
        Lay(camera.ViewBox2D, coarseness);
        _frame++;
        var looks = _frame % FramesBetweenChecks == 0;
        if (hasGrown || looks || _makesWay)
            MakeWay(hasGrown, looks);
    }

    private void MakeWay(bool hasGrown, bool looks)
    {
        _makesWay = false;
        foreach (var grove in _groves.Values)
        {
            if (looks)
                grove.Look(_growth);
            if (!grove.MakeWay(_growth, (float)GameClock.Delta) && !hasGrown)
                continue;
            _makesWay |= grove.IsFading;
            grove.Show(_growth, Color.White);
        }
    }

    // Makes a plant give way to soldiers. If soldiers stand there already, the plant is hidden at once, so that nobody sees it fade.
    private void Plant(WorldSprite trees, float size, float? rank = null)
    {
        var grove = _groves[trees] = new Grove(trees, rank, size);
        grove.Look(_growth);
        grove.Settle(_growth);
        grove.Show(_growth, Color.White);
    }

    // Returns how many times as large, and as far apart, plants are drawn as when the camera is near. Returns 0 for zoom levels without
    // plants.
    private static float CoarsenessAt(ELevelOfDetail level) =>
        TerrainManager.Instance.SingleLOD ? 0
        : LODViewResource.IsCountrysideView(level) ? 1
        : level <= ELevelOfDetail.LOD4 ? 2.2f
        : level == ELevelOfDetail.LOD5 ? 3.8f
        : level == ELevelOfDetail.LOD6 ? BareOnlyCoarseness
        : 0;

    // Creates the plants where a flight of the camera will end, before the camera arrives.
    private void Expect(CameraView view)
    {
        var camera = CameraManager.Instance;
        if (!_plants.Active && CoarsenessAt(camera.GetLODByDistance(view.Distance)) is > 0 and var coarseness)
            Lay(Area.Around(view.Place, camera.ViewBox2D.Size * (view.Distance / camera.DistanceFromViewPoint)), coarseness);
    }

    private void Lay(Area view, float coarseness)
    {
        if (_isLaying)
            return;
        if (!_towns.SequenceEqual(TerrainManager.Instance.Towns) || _coarseness != coarseness)
        {
            (_towns, _coarseness) = (TerrainManager.Instance.Towns, coarseness);
            _laid = default;
            foreach (var key in _tiles.Keys.ToArray())
                TakeAway(key);
        }
        var needed = Area.Around(view.Centre, view.Size * (1 + 2 * LeastBeyondView));
        if (_laid.Contains(needed.Min) && _laid.Contains(needed.Max))
            return;
        _laid = Area.Around(view.Centre, view.Size * (1 + 2 * LaidBeyondView));
        LayTiles(_laid).Forget();
    }

    private async Task LayTiles(Area area)
    {
        _isLaying = true;
        try
        {
            var (from, to) = (Cell(area.Min), Cell(area.Max));
            _gone.Clear();
            foreach (var key in _tiles.Keys)
                if (key.X < from.X || key.X > to.X || key.Y < from.Y || key.Y > to.Y)
                    _gone.Add(key);
            foreach (var key in _gone)
                TakeAway(key);
            var laid = 0;
            for (var y = from.Y; y <= to.Y; y++)
            for (var x = from.X; x <= to.X; x++)
            {
                if (_tiles.ContainsKey((x, y)))
                    continue;
                if (++laid % TilesInFrame == 0)
                    await Wait.NextFrame(Life.Token);
                if (HasLeft())
                    return;
                var low = new Vector2(x, y) * Side;
                if (_coarseness == BareOnlyCoarseness && TerrainManager.Instance.GroundAt(low + new Vector2(Side / 2)) == GroundKind.Grass)
                {
                    _tiles[(x, y)] = [];
                    continue;
                }
                var ground = await Survey(Area.Between(low, low + new Vector2(Side)));
                if (HasLeft())
                    return;
                var tile = _tiles[(x, y)] = [];
                if (_coarseness == 1)
                    PlantWoods(low, ground, tile);
                PlantMeadow(low, ground, tile);
            }
        }
        finally
        {
            _isLaying = false;
        }

        // The player may have left the field while pictures were loading.
        static bool HasLeft() => TerrainManager.Instance.MapInfo is null;

        (int X, int Y) Cell(Vector2 place) => ((int)MathF.Floor(place.X / Side), (int)MathF.Floor(place.Y / Side));
    }

    private async Task<Ground> Survey(Area tile)
    {
        var near = tile.Grown(TownReach);
        var isOpen =
            !TerrainManager.Instance.IsRocky(tile.Centre, tile.Width + RockFaces.Overhang)
            && !TerrainManager.Instance.HasTrace(tile.Centre, tile.Width)
            && TerrainManager.Instance.MapInfo!.Coast.HeightAt(tile.Centre) > ShoreRoom + tile.Width;
        var ground = new Ground([], [], [.. _towns.Where(town => near.Contains(town.Middle))], isOpen);
        var woods = tile.Grown(WoodRadius + EdgeStraying);
        var size = TerrainManager.Instance.ChunkSize;
        for (var y = (int)MathF.Floor(woods.Y / size); y * size < woods.Top; y++)
        for (var x = (int)MathF.Floor(woods.X / size); x * size < woods.Right; x++)
            foreach (var (place, drawing) in await _woods!.In(x, y))
                if (woods.Contains(place) && !TerrainManager.Instance.IsBare(place, WoodRadius))
                    ground.Stands.Add((place, drawing.Name[..drawing.Name.IndexOf('-')]));
        AddCourses(TerrainManager.Instance.RoadWays, _ => RoadRoom);
        AddCourses(TerrainManager.Instance.RiverWays, static width => width / 2 * RiverRoomFactor);
        // The deep water is narrow at fords, and wider than the rest at rivers' mouths.
        AddCourses(TerrainManager.Instance.WaterWays, static width => width * Waters.RimShare);
        return ground;

        void AddCourses(List<Way> ways, Func<float, float> room)
        {
            foreach (var way in ways)
                for (var i = 1; i < way.Places.Length; i++)
                    if (tile.Grown(way.Widths[i]).Contains(way.Places[i]))
                        ground.Courses.Add((way.Places[i - 1], way.Places[i], room(way.Widths[i])));
        }
    }

    private static bool IsFree(Vector2 place, in Ground ground, float reach, float fromTown)
    {
        foreach (var (from, to, room) in ground.Courses)
            if (DistanceTo(place, from, to) < room + reach)
                return false;
        foreach (var town in ground.Towns)
            if (town.FromWall(place) < fromTown)
                return false;
        return ground.IsOpen
            || TerrainManager.Instance.MapInfo!.Coast.HeightAt(place) > ShoreRoom
                && !TerrainManager.Instance.IsRocky(place, reach)
                && !Ridges.AreSeenAt(place, reach)
                && !TerrainManager.Instance.HasTrace(place, reach + TraceStraying);
    }

    private static float DistanceTo(Vector2 place, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var part = Math.Clamp(Vector2.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 0.001f), 0, 1);
        return Vector2.Distance(place, from + way * part);
    }

    // Returns the distance to the edge of the nearest wood, below 0 within the wood, and the kind of its trees.
    private static float FromWood(Vector2 place, in Ground ground, out string kind)
    {
        (kind, var least) = ("", float.MaxValue);
        foreach (var stand in ground.Stands)
        {
            var distance = Vector2.Distance(place, stand.Place);
            if (distance < least)
                (kind, least) = (stand.Kind, distance);
        }
        return least - WoodRadius + Noise.Swing(place, 7, 21) * EdgeStraying;
    }

    private void PlantWoods(Vector2 low, in Ground ground, List<WorldSprite> tile)
    {
        foreach (var (place, luck) in Places(low, WoodStep, 41))
        {
            var depth = FromWood(place, ground, out var kind);
            if (depth > 1.2f || !IsFree(place, ground, 1.6f, TownWoodCells))
                continue;
            var land = TerrainManager.Instance.GroundAt(place);
            if (depth > 0)
            {
                var width = 0.9f + luck * 0.3f;
                if (luck < 0.7f && Put(tile, EdgeOf(land, luck), place, width, TallOrder) is { } edge)
                    Plant(edge, width);
                continue;
            }
            var name = land switch
            {
                GroundKind.Sand => $"palm-{1 + (int)(luck * 2)}",
                GroundKind.Snow => $"snow-{1 + (int)(luck * 2)}",
                _ => $"{kind}-{1 + (int)(luck * 3)}",
            };
            var size = 0.95f + 0.2f * Noise.At(place / 5, 42);
            if (Put(tile, $"woods/{name}", place, size, TallOrder) is not { } grove)
                continue;
            Plant(grove, size, rank: Noise.At(place * 7, 43));
        }
    }

    private static string EdgeOf(GroundKind land, float luck) =>
        land switch
        {
            GroundKind.Sand => $"map/trees-desert-{1 + (int)(luck * 4)}",
            GroundKind.Snow => $"map/trees-snow-{1 + (int)(luck * 4)}",
            _ => $"city/copse-{1 + (int)(luck * 7)}",
        };

    private void PlantMeadow(Vector2 low, in Ground ground, List<WorldSprite> tile)
    {
        var isFine = _coarseness == 1;
        foreach (var (place, luck) in Places(low, LowStep * _coarseness, 51))
        {
            if (!isFine && Noise.At(place * 3, 52) > PlantShareFarOut)
                continue;
            if (!IsFree(place, ground, 0.4f * _coarseness, TownLawnCells) || isFine && FromWood(place, ground, out _) < 0.5f)
                continue;
            var isInTown = !IsFree(place, ground, 0, TownWoodCells);
            var (address, size) = GroundAt(place, ground) switch
            {
                GroundKind.Sand => InSand(place, luck, isInTown),
                GroundKind.Snow => InSnow(place, luck, isInTown),
                _ when _coarseness == BareOnlyCoarseness => default,
                _ when !isFine && luck > 0.93f && Noise.At(place / 60, 69) > 0.55f => InOpen(place, luck),
                _ => InGrass(place, luck, isInTown),
            };
            var isTall = address?.StartsWith("city/copse", StringComparison.Ordinal) == true;
            if (address is null || isTall && !isFine)
                continue;
            var plant = Put(tile, address, place, size * _coarseness, isTall ? TallOrder : LowOrder);
            if (plant is not null && (isTall || IsThicket(address)))
                Plant(plant, size * _coarseness);
        }
    }

    // Whether a plant is about knee-high. Such plants give way to soldiers as trees do.
    private static bool IsThicket(string address) =>
        address == "map/bushes"
        || address.StartsWith("map/grass", StringComparison.Ordinal)
        || address.StartsWith("map/thicket", StringComparison.Ordinal);

    // Returns the ground on which a plant stands. A city may have brought ground of its own.
    private static GroundKind GroundAt(Vector2 place, in Ground ground)
    {
        foreach (var town in ground.Towns)
            if (town.Kind is { } kind && town.FromWall(place) < TownWoodCells)
                return kind;
        return TerrainManager.Instance.GroundAt(place);
    }

    // Returns a plant for a meadow. Flowers of a kind stand together, with tall grass between such groups.
    private static (string? Address, float Size) InGrass(Vector2 place, float luck, bool isInTown)
    {
        var drift = Noise.At(place / new Vector2(9, 5), 61);
        if (drift > 0.68f)
        {
            var colour = 1 + (int)(Noise.At(place / 26, 62) * 3.99f);
            return luck < 0.15f ? ($"map/carpet-{colour}", 0.42f + luck * 2)
                : luck < 0.4f ? ($"map/flowers-{1 + colour % 2}", 0.3f + luck * 0.4f)
                : luck < 0.5f ? ($"city/lawn-{1 + colour % 3}", 1.2f)
                : default;
        }
        if (drift < 0.3f && luck < 0.6f)
            return ($"map/grass-{1 + (int)(luck * 3)}", 0.34f + luck * 0.2f);
        if (luck < 0.05f)
            return ("map/bushes", 0.5f + luck * 4);
        return luck > 0.95f && Noise.At(place / 11, 68) > 0.6f && !isInTown
            ? ($"city/copse-{1 + (int)(Noise.At(place, 63) * 4.99f)}", 1)
            : default;
    }

    // Returns a bush or a small tree for open land. They stand in loose groups, so that no meadow is empty.
    private static (string? Address, float Size) InOpen(Vector2 place, float luck) =>
        luck > 0.97f
            ? ($"map/trees-meadow-{1 + (int)(Noise.At(place, 70) * 3.99f)}", 1 + luck % 0.01f * 60)
            : ($"map/thicket-{1 + (int)(Noise.At(place, 70) * 4.99f)}", 1 + luck % 0.01f * 50);

    private static (string? Address, float Size) InSand(Vector2 place, float luck, bool isInTown)
    {
        var drift = Noise.At(place / new Vector2(12, 7), 64);
        if (drift > 0.62f && luck < 0.4f)
            return ($"map/rocks-desert-{1 + (int)(luck * 7)}", 0.35f + luck);
        if (drift < 0.36f && luck < 0.14f && !isInTown)
            return luck < 0.05f ? ("map/cacti", 0.7f) : ($"map/thicket-sand-{1 + (int)(luck * 100) % 3}", 0.5f + luck * 2);
        return luck > 0.965f && !isInTown ? (Noise.At(place, 65) < 0.5f ? "map/cacti" : "map/cactus", 0.7f) : default;
    }

    private static (string? Address, float Size) InSnow(Vector2 place, float luck, bool isInTown)
    {
        var drift = Noise.At(place / new Vector2(12, 7), 66);
        if (drift > 0.64f && luck < 0.3f)
            return ($"map/rocks-snow-{1 + (int)(luck * 9)}", 0.35f + luck);
        if (drift < 0.36f && luck < 0.12f && !isInTown)
            return ($"map/thicket-snow-{1 + (int)(luck * 100) % 3}", 0.55f + luck * 3);
        return luck > 0.965f && !isInTown ? ($"map/trees-snow-{1 + (int)(Noise.At(place, 67) * 3.99f)}", 0.9f) : default;
    }

    // Returns the positions for plants in a tile: those of a grid, each moved a little. `Luck` is a random number from 0 to 1 that decides
    // the rest, such as the plant's kind and size.
    private IEnumerable<(Vector2 Place, float Luck)> Places(Vector2 low, Vector2 step, int seed)
    {
        var (first, last) = (low / step, (low + new Vector2(Side)) / step);
        for (var y = (int)MathF.Ceiling(first.Y); y < last.Y; y++)
        for (var x = (int)MathF.Ceiling(first.X); x < last.X; x++)
        {
            var moved = new Vector2(Noise.At(x, y, seed) + y % 2 * 0.5f, Noise.At(x, y, seed + 1)) * 0.8f;
            yield return ((new Vector2(x, y) + moved) * step, Noise.At(x, y, seed + 2));
        }
    }

    private WorldSprite? Put(List<WorldSprite> tile, string address, Vector2 place, float size, int order)
    {
        if (FieldSprites.Get(address) is not { } drawing)
            return null;
        if (!_spare.TryPop(out var sprite))
        {
            sprite = SceneObject.Detached("plant").Add(new WorldSprite());
            sprite.Owner.Place(_plants);
        }
        sprite.Sprite = drawing;
        sprite.SortingOrder = order;
        sprite.HasPanes = true;
        sprite.Alpha = 1;
        sprite.Owner.Position = new Vector3(place, 0);
        sprite.Owner.LocalScale = new Vector3(size, size, 1);
        sprite.Owner.Active = true;
        tile.Add(sprite);
        return sprite;
    }

    private void TakeAway((int X, int Y) key)
    {
        if (!_tiles.Remove(key, out var tile))
            return;
        foreach (var sprite in tile)
        {
            sprite.Owner.Active = false;
            if (_groves.Remove(sprite, out var grove))
                grove.Forget();
            _spare.Push(sprite);
        }
    }
}
