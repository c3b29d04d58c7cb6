using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A square map with the origin at its lower left corner, with its rivers, roads and mountains and the coast around it. Its ground consists
/// of square parts, the chunks.
/// </summary>
[Inline]
public sealed class MapInfo
{
    /// <summary>The side of the square that one letter of `_outerRows` stands for, in map units.</summary>
    public const float OuterSize = 400;

    private const char Sea = '~';

    [Required]
    private int _chunkSize;

    [Required]
    private int _mapSize;
    private AssetRef<Template> _backgroundAsset;

    // One letter for each chunk. The first row is the one at the upper edge of the map.
    [Required]
    private List<string> _chunkRows = [];

    // The id of the chunk that each letter of `_chunkRows` stands for.
    [Required]
    private Map<string, string> _chunkLetters = [];

    // The land and sea on the map and around it, as rows of letters from the top down. Each letter stands for a square with the side
    // `OuterSize`, and "~" for sea. If the list is empty, the land at the map's edge goes on a little beyond it.
    private List<string> _outerRows = [];

    // These are `Lazy`, since several threads may need them at the same time while the game starts.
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

    /// <summary>The side of a chunk in map units.</summary>
    public int ChunkSize => _chunkSize;

    /// <summary>The side of the map in chunks.</summary>
    public int MapSize => _mapSize;

    /// <summary>
    /// The object that is drawn below the whole ground. Its origin is in the middle of the map, or of the part to which an adventure's
    /// stage keeps the camera.
    /// </summary>
    public AssetRef<Template> BackgroundAsset => _backgroundAsset;

    /// <summary>The map's rivers. No plants are drawn on rivers and roads.</summary>
    public List<Course> Rivers { get; private set; } = [];
    public List<Course> Roads { get; private set; } = [];

    /// <summary>Old river beds, frozen streams and tracks. They are only drawn: troops and buildings ignore them.</summary>
    public List<Trace> Traces { get; private set; } = [];

    public List<Ridge> Ridges { get; private set; } = [];

    /// <summary>Mountains beyond the map's edge, which are only drawn.</summary>
    public List<Ridge> OuterRidges { get; private set; } = [];

    /// <summary>
    /// Large drawings, by which the player recognises each region. They stand on ridges or beyond the map's edge, where nobody builds.
    /// </summary>
    public List<Landmark> Landmarks { get; private set; } = [];

    public Coast Coast => _coast.Value;

    /// <summary>The area that holds all land, also the land around the map.</summary>
    public Area OuterBounds =>
        Area.Around(
            new Vector2(_mapSize * _chunkSize / 2f),
            _outerRows.Count > 0
                ? new Vector2(_outerRows[0].Length, _outerRows.Count) * OuterSize
                : new(_mapSize * _chunkSize + 4 * OuterSize)
        );

    /// <summary>Whether a square of `_outerRows` is sea. The squares are counted from the lower left one.</summary>
    public bool IsOuterSea(int x, int y) => _outerRows.Count > 0 && OuterLetter(x, y) == Sea;

    /// <summary>
    /// Returns the id of the chunk whose ground lies in this column and row, which may be outside the map. If there is sea, returns the id
    /// for the next land in the direction of the map.
    /// </summary>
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

    /// <summary>Returns the chunk in this column and row; null outside the map.</summary>
    public ChunkInfo? GetChunkInfo(int x, int y)
    {
        if (x < 0 || y < 0 || x >= _mapSize || y >= _mapSize)
            return null;
        return _chunkData.Value[x + y * _mapSize];
    }

    /// <summary>Whether a river or a road runs within the radius around a position.</summary>
    public bool IsBare(Vector2 place, float radius) => Course.IsAnyAt(Rivers, place, radius) || Course.IsAnyAt(Roads, place, radius);

    /// <summary>Whether an old river's bed, a frozen stream or tracks run within the radius around a position.</summary>
    public bool HasTrace(Vector2 place, float radius) => Course.IsAnyAt(Traces, place, radius);

    /// <summary>
    /// Whether an old river's bed or a frozen stream runs within the radius around a position. No mountains are drawn there. Tracks don't
    /// count.
    /// </summary>
    public bool HasBed(Vector2 place, float radius) => Traces.Exists(trace => !trace.IsTrodden && trace.Bed.Floods(place, radius));

    /// <summary>Whether mountains stand within the radius around a position, which may lie outside the map.</summary>
    public bool IsRocky(Vector2 place, float radius) => Course.IsAnyAt(Ridges, place, radius) || Course.IsAnyAt(OuterRidges, place, radius);

    private List<ChunkInfo> ReadRows()
    {
        // A fixed seed, so that all players see the chunks turned alike.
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

/// <summary>The id of a chunk, and by how many degrees the chunk is turned.</summary>
public sealed record ChunkInfo(string ChunkResourceId, float ZAngle);

/// <summary>A large drawing by which the player recognises a region. It is also shown on the map at the farthest zoom.</summary>
[Inline]
public sealed class Landmark
{
    [Required]
    public AssetRef<Sprite> Sprite;

    [Required]
    public Vector2 Place;

    /// <summary>The drawing's scale: a drawing that is 64 points wide takes this many map units on the map.</summary>
    [Required]
    public float Size;
}

/// <summary>The bed of an old river, a frozen stream or tracks, which are only painted on the ground.</summary>
[Inline]
public sealed class Trace : Course
{
    /// <summary>The address of the picture that is repeated along the river bed, stream or tracks.</summary>
    [Required]
    public string Picture = "";

    /// <summary>The kind of ground on which the river bed, stream or tracks are drawn. They end where other ground begins.</summary>
    [Required]
    public GroundKind Ground;

    /// <summary>True for tracks, false for old river beds and frozen streams.</summary>
    public bool IsTrodden;
}

/// <summary>A river, a road or a chain of mountains: the points that it runs through and its width, in map units.</summary>
[Inline]
public class Course
{
    [Required]
    public float Width;

    [Required]
    public List<Vector2> Points = [];

    // This is `Lazy`, since several threads may need it at the same time while the game starts.
    private readonly Lazy<RiverBed> _bed;

    public Course() => _bed = new(() => new RiverBed(Points, Width));

    public RiverBed Bed => _bed.Value;

    /// <summary>
    /// Whether one of these rivers, roads or chains of mountains runs within the radius around a position. This is a plain loop because it
    /// is called very often and must be fast.
    /// </summary>
    public static bool IsAnyAt<T>(List<T> courses, Vector2 place, float radius)
        where T : Course
    {
        foreach (var course in courses)
            if (course.Bed.Floods(place, radius))
                return true;
        return false;
    }
}
