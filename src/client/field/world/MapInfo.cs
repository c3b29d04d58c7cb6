using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>How a world is put together: a square of chunks, with the origin at its lower left corner.</summary>
[Inline]
public sealed class MapInfo
{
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
    private List<ChunkInfo>? _chunkData;

    /// <summary>Units of a chunk's side.</summary>
    public int ChunkSize => _chunkSize;

    /// <summary>Chunks of the map's side.</summary>
    public int MapSize => _mapSize;

    /// <summary>What lies below all chunks, its origin in the middle of the map.</summary>
    public AssetRef<Template> BackgroundAsset => _backgroundAsset;

    /// <summary>Nothing grows on them.</summary>
    public List<Course> Rivers { get; private set; } = [];
    public List<Course> Roads { get; private set; } = [];

    public List<Ridge> Ridges { get; private set; } = [];

    /// <summary>Null outside the map.</summary>
    public ChunkInfo? GetChunkInfo(int x, int y)
    {
        if (x < 0 || y < 0 || x >= _mapSize || y >= _mapSize)
            return null;
        return (_chunkData ??= ReadRows())[x + y * _mapSize];
    }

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

/// <summary>A river or a road: the bends that it goes through, and how wide it is.</summary>
[Inline]
public class Course
{
    [Required]
    public float Width;

    [Required]
    public List<Vector2> Points = [];

    private RiverBed? _bed;

    public RiverBed Bed => _bed ??= new RiverBed(Points, Width);
}
