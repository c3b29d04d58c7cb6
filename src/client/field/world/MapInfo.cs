using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// How a world is put together: a square of chunks, with the origin at its lower left corner.
[Inline]
public sealed class MapInfo
{
    [Required] private int _chunkSize;
    [Required] private int _mapSize;
    private AssetRef<Template> _backgroundAsset;
    private AssetRef<Template> _planAsset;

    // Row by row from below. Without a list the map is strewn with the palette's chunks.
    private List<ChunkInfo> _chunkData = [];
    private List<string> _chunkPalette = [];

    /// Units of a chunk's side.
    public int ChunkSize => _chunkSize;

    /// Chunks of the map's side.
    public int MapSize => _mapSize;

    /// What lies below all chunks, its origin in the middle of the map.
    public AssetRef<Template> BackgroundAsset => _backgroundAsset;

    /// What the plan of the world shows besides.
    public AssetRef<Template> PlanAsset => _planAsset;

    /// Nothing stands in their way.
    public List<RiverCourse> Rivers { get; private set; } = [];

    /// Null outside the map.
    public ChunkInfo? GetChunkInfo(int x, int y)
    {
        if (x < 0 || y < 0 || x >= _mapSize || y >= _mapSize) return null;
        if (_chunkData.Count == 0) Strew();
        var index = x + y * _mapSize;
        return index < _chunkData.Count ? _chunkData[index] : null;
    }

    private void Strew()
    {
        // The same map for everybody.
        var chance = new Random(_mapSize);
        for (var i = 0; i < _mapSize * _mapSize && _chunkPalette.Count > 0; i++)
            _chunkData.Add(new ChunkInfo { ChunkResourceId = _chunkPalette[chance.Next(_chunkPalette.Count)], ZAngle = 90 * chance.Next(4) });
    }
}

/// Which chunk lies at a place, and how it is turned.
[Inline]
public sealed class ChunkInfo
{
    [Required] public string ChunkResourceId = "";

    /// Degrees.
    public float ZAngle;
}

/// A river: the bends that it goes through, and how wide it is.
[Inline]
public sealed class RiverCourse
{
    [Required] public float Width;
    [Required] public List<Vector2> Points = [];

    private RiverBed? _bed;

    public RiverBed Bed => _bed ??= new RiverBed(Points, Width);
}
