using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws the beach with its surf, and what is seen beyond the map's edge: woods on the capes, rocks and boats in the water.
/// </summary>
public sealed class Shore : Component
{
    internal const int BeachOrder = -197;

    private const int ShimmerOrder = -196;
    private const int ThingOrder = -23;

    // From the camera distance `BeachGrowsFrom` on, the beach widens with the distance to the power of `BeachGrowthPower`.
    private const float BeachGrowsFrom = 4000;
    private const float BeachGrowthPower = 0.42f;

    // The width of the surf, in map units.
    private const float SurfWidth = 10;

    // How many chunks beyond the map's edge get woods, rocks and boats.
    private const int ChunksBeyondMap = 2;

    // Map units between two neighbouring positions at which a rock, boat or plant may stand.
    private const float ThingSpacing = 24;

    // The scale at which woods are drawn: 64 points of a drawing are this many map units long.
    private const float WoodScale = 6.2f;

    // In open land beyond the map's edge, a plant stands at this fraction of the positions, which are `ThingSpacing` apart.
    private const float PlantShare = 0.5f;

    // The length of each of the three lists below.
    private const int PlantKinds = 6;

    private static readonly string[] InGrass =
    [
        "map/trees-meadow-2",
        "map/trees-meadow-1",
        "map/bushes",
        "map/grass-1",
        "map/flowers-1",
        "map/rocks-forest-2",
    ];
    private static readonly string[] InSand =
    [
        "map/cactus",
        "map/rocks-desert-1",
        "map/rocks-desert-2",
        "map/rocks-desert-3",
        "map/cacti",
        "map/trees-desert-1",
    ];
    private static readonly string[] InSnow =
    [
        "map/trees-snow-1",
        "map/trees-snow-2",
        "map/trees-snow-3",
        "map/rocks-snow-1",
        "map/rocks-snow-2",
        "map/rocks-snow-3",
    ];

    [Required]
    private Shimmer _shimmer;

    private List<GroundStrip> _beaches = [];
    private SceneObject _things = null!;

    [Required]
    private Field _field;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        var layout = TerrainManager.Instance.Landscape.Shore;
        _beaches = layout.Beaches.ConvertAll(beach => new GroundStrip(Owner, beach, "ground/coast", BeachOrder));
        foreach (var surf in layout.Surf)
            _shimmer.Add(surf, SurfWidth, ShimmerOrder, "ground/surf");
        _field.AddInlets(layout.Estuaries);
        _things = new SceneObject("things", Owner);
        if (Runtime.Current.Host.Draws)
            AddThings(map).Forget();
        CameraManager.Instance.DistanceFromViewPointReactive.Subscribe(Life, FollowZoom);
    }

    private void FollowZoom(float distance)
    {
        _things.Active = !CameraManager.Instance.IsFilterView;
        foreach (var beach in _beaches)
            beach.Widen(MathF.Pow(MathF.Max(distance / BeachGrowsFrom, 1), BeachGrowthPower));
    }

    // Adds the woods, rocks and boats beyond the map's edge, one row of chunks in each frame.
    private async Task AddThings(MapInfo map)
    {
        var drawings = new StrewnDrawings(_things, ThingOrder);
        var woods = new ChunkWoods(map);
        for (var y = -ChunksBeyondMap; y < map.MapSize + ChunksBeyondMap; y++)
        {
            for (var x = -ChunksBeyondMap; x < map.MapSize + ChunksBeyondMap; x++)
            {
                var corner = new Vector2(x, y) * map.ChunkSize;
                if (map.GetChunkInfo(x, y) is null && map.Coast.DepthAt(corner + new Vector2(map.ChunkSize / 2f)) < map.ChunkSize)
                    drawings.Add(FindThings(map, corner, [.. (await woods.In(x, y)).Where(stand => HasRoom(map, stand.Place))]));
            }
            await TerrainManager.NextPiece(Life.Token);
        }
        drawings.Scale(1, 1);
    }

    private static bool HasRoom(MapInfo map, Vector2 place) =>
        map.Coast.HeightAt(place) > 36
        && map.Coast.Beyond(place) > 4
        && !TerrainManager.Instance.IsBare(place, 22)
        && !TerrainManager.Instance.IsRocky(place, 16);

    private static List<StrewnDrawings.Mark> FindThings(MapInfo map, Vector2 corner, List<(Vector2 Place, Sprite Drawing)> stands)
    {
        var marks = stands.ConvertAll(static stand => new StrewnDrawings.Mark(stand.Place, stand.Drawing, WoodScale, 0));
        var chance = new Random((int)(corner.X * 31 + corner.Y));
        for (var y = 0f; y < map.ChunkSize; y += ThingSpacing)
        for (var x = 0f; x < map.ChunkSize; x += ThingSpacing)
        {
            var place = corner + new Vector2(x, y) + new Vector2(chance.NextSingle(), chance.NextSingle()) * ThingSpacing / 2;
            var (address, size) = Choose(map, place, chance);
            if (
                FieldSprites.Get(address) is { } drawing
                && !TerrainManager.Instance.IsBare(place, 16)
                && !stands.Exists(stand => Vector2.Distance(stand.Place, place) < ThingSpacing)
            )
                marks.Add(new(place, drawing, size, 0));
        }
        return marks;
    }

    private static (string? Address, float Size) Choose(MapInfo map, Vector2 place, Random chance)
    {
        var height = map.Coast.HeightAt(place);
        var luck = chance.NextSingle();
        if (map.Coast.Beyond(place) < 4)
            return default;
        if (height is > -34 and < -2 && luck < 0.7f)
            return ($"map/skerry-{1 + chance.Next(2)}", 6 + luck * 9);
        if (height is > -90 and < -34 && luck < 0.13f)
            return luck < 0.09f ? ("map/ship", 11) : ("map/islet", 9 + luck * 30);
        if (height is > -70 and < -40 && luck < 0.22f)
            return ($"map/boat-{1 + chance.Next(2)}", 8);
        if (height is > 5 and < 14 && luck < 0.035f)
            return ("map/wreck", 11);
        if (height is > 4 and < 26)
            return (luck < 0.5f ? "map/rocks-forest-3" : "map/bushes", 5 + luck * 2);
        if (height < 30 || TerrainManager.Instance.IsRocky(place, 16))
            return default;
        var land = TerrainManager.Instance.GetLandAround(
            (int)MathF.Floor(place.X / map.ChunkSize),
            (int)MathF.Floor(place.Y / map.ChunkSize)
        );
        return luck < PlantShare ? (PlantsOf(land)[chance.Next(PlantKinds)], 5 + luck * 5) : default;
    }

    private static string[] PlantsOf(ChunkMetaData land) =>
        land switch
        {
            { Theme: ThemeType.Desert } => InSand,
            { Bare: > 0 } => InSnow,
            _ => InGrass,
        };
}
