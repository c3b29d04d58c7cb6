using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>How a world is put together: a square of chunks, with the origin at its lower left corner.</summary>
[Inline]
public sealed class MapInfo
{
    /// <summary>Units along the side of what one letter of the outer rows stands for.</summary>
    public const float OuterSize = 400;

    private const char Sea = '~';

    [Required]
    private int _chunkSize;

    [Required]
    private int _mapSize;
    private AssetRef<Template> _backgroundAsset;

    // A letter for each chunk, as the map is seen: the first row is the uppermost.
    [Required]
    private List<string> _chunkRows = [];

    [Required]
    private Map<string, string> _chunkLetters = [];

    // The world with the map in its middle, in coarser letters: lands, or "~" for the sea. Without it the land just goes on a little.
    private List<string> _outerRows = [];

    // Several threads ask for them while the game starts.
    private readonly Lazy<Dictionary<char, string>> _lands;
    private readonly Lazy<List<ChunkInfo>> _chunkData;
    private readonly Lazy<Coast> _coast;

    public MapInfo()
    {
        _lands = new(() =>
            _chunkLetters
                .Where(static entry => entry.Key.Length == 1)
                .ToDictionary(static entry => entry.Key[0], static entry => entry.Value)
        );
        _chunkData = new(ReadRows);
        _coast = new(() => new Coast(this));
    }

    /// <summary>Units of a chunk's side.</summary>
    public int ChunkSize => _chunkSize;

    /// <summary>Chunks of the map's side.</summary>
    public int MapSize => _mapSize;

    /// <summary>What lies below all chunks, its origin in the middle of the map.</summary>
    public AssetRef<Template> BackgroundAsset => _backgroundAsset;

    /// <summary>Nothing grows on them.</summary>
    public List<Course> Rivers { get; private set; } = [];
    public List<Course> Roads { get; private set; } = [];

    /// <summary>They are only seen.</summary>
    public List<Trace> Traces { get; private set; } = [];

    public List<Ridge> Ridges { get; private set; } = [];

    /// <summary>Those beyond the map's edge, which are only seen.</summary>
    public List<Ridge> OuterRidges { get; private set; } = [];

    /// <summary>What each region is known by. They stand on ridges or beyond the map's edge, where nobody builds.</summary>
    public List<Landmark> Landmarks { get; private set; } = [];

    public Coast Coast => _coast.Value;

    /// <summary>All land lies within.</summary>
    public Area OuterBounds =>
        Area.Around(
            new Vector2(_mapSize * _chunkSize / 2f),
            _outerRows.Count > 0
                ? new Vector2(_outerRows[0].Length, _outerRows.Count) * OuterSize
                : new(_mapSize * _chunkSize + 4 * OuterSize)
        );

    /// <summary>By the letters of the outer rows, counted from the lower left one.</summary>
    public bool IsOuterSea(int x, int y) => _outerRows.Count > 0 && OuterLetter(x, y) == Sea;

    /// <summary>The id of the land at any chunk's place. At sea it is the next one towards the map.</summary>
    public string GetOuterLand(int x, int y)
    {
        var outer = OuterBounds.Min;
        while (GetChunkInfo(x, y) is null)
        {
            var at = (new Vector2(x + 0.5f, y + 0.5f) * _chunkSize - outer) / OuterSize;
            if (_lands.Value.TryGetValue(OuterLetter((int)at.X, (int)at.Y), out var land))
                return land;
            x += Math.Sign(Math.Clamp(x, 0, _mapSize - 1) - x);
            y += Math.Sign(Math.Clamp(y, 0, _mapSize - 1) - y);
        }
        return GetChunkInfo(x, y)!.ChunkResourceId;
    }

    private char OuterLetter(int x, int y) =>
        (uint)y < _outerRows.Count && (uint)x < _outerRows[^(y + 1)].Length ? _outerRows[^(y + 1)][x] : Sea;

    /// <summary>Null outside the map.</summary>
    public ChunkInfo? GetChunkInfo(int x, int y)
    {
        if (x < 0 || y < 0 || x >= _mapSize || y >= _mapSize)
            return null;
        return _chunkData.Value[x + y * _mapSize];
    }

    /// <summary>A river or a road runs there.</summary>
    public bool IsBare(Vector2 place, float radius) => Course.IsAnyAt(Rivers, place, radius) || Course.IsAnyAt(Roads, place, radius);

    /// <summary>An old river's bed, a frozen stream or tracks run there.</summary>
    public bool HasTrace(Vector2 place, float radius) => Course.IsAnyAt(Traces, place, radius);

    /// <summary>The same without tracks, on which mountains may stand.</summary>
    public bool HasBed(Vector2 place, float radius) => Traces.Exists(trace => !trace.IsTrodden && trace.Bed.Floods(place, radius));

    /// <summary>Mountains stand there.</summary>
    public bool IsRocky(Vector2 place, float radius) => Course.IsAnyAt(Ridges, place, radius) || Course.IsAnyAt(OuterRidges, place, radius);

    private List<ChunkInfo> ReadRows()
    {
        // The same turns for everybody.
        var chance = new Random(_mapSize);
        var chunks = new List<ChunkInfo>(_mapSize * _mapSize);
        for (var y = 0; y < _mapSize; y++)
        for (var x = 0; x < _mapSize; x++)
        {
            var row = _mapSize - 1 - y < _chunkRows.Count ? _chunkRows[_mapSize - 1 - y] : "";
            var letter = x < row.Length ? row[x].ToString() : "";
            chunks.Add(new ChunkInfo(_chunkLetters.Get(letter, "")!, 90 * chance.Next(4)));
        }
        return chunks;
    }
}

/// <summary>Which chunk lies at a place, and how many degrees it is turned.</summary>
public sealed record ChunkInfo(string ChunkResourceId, float ZAngle);

/// <summary>A single sight, which is seen from the plan of the world too.</summary>
[Inline]
public sealed class Landmark
{
    [Required]
    public AssetRef<Sprite> Sprite;

    [Required]
    public Vector2 Place;

    /// <summary>Units that a cell of the drawing takes.</summary>
    [Required]
    public float Size;
}

/// <summary>What water, frost or sledges have left on the ground: the bed of an old river, a frozen stream, tracks.</summary>
[Inline]
public sealed class Trace : Course
{
    /// <summary>The address of the picture that is laid along it.</summary>
    [Required]
    public string Picture = "";

    /// <summary>It is lost where there is another.</summary>
    [Required]
    public GroundKind Ground;

    /// <summary>It is a way, and as narrow beside a city as the lanes there.</summary>
    public bool IsTrodden;
}

/// <summary>A river or a road: the bends that it goes through, and how wide it is.</summary>
[Inline]
public class Course
{
    [Required]
    public float Width;

    [Required]
    public List<Vector2> Points = [];

    // Several threads ask for it while the game starts.
    private readonly Lazy<RiverBed> _bed;

    public Course() => _bed = new(() => new RiverBed(Points, Width));

    public RiverBed Bed => _bed.Value;

    /// <summary>One of them runs there. It is asked for each tree and each patch of ground.</summary>
    public static bool IsAnyAt<T>(List<T> courses, Vector2 place, float radius)
        where T : Course
    {
        foreach (var course in courses)
            if (course.Bed.Floods(place, radius))
                return true;
        return false;
    }
}
