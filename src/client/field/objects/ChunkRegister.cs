using System.Numerics;

namespace Verdanth;

/// <summary>
/// The objects that the server has told of by place: the map is cut into chunks, and those that are left behind take their objects with
/// them.
/// </summary>
internal sealed class ChunkRegister
{
    public const int ChunkSize = 200;

    private readonly Dictionary<long, Vector2Int> _chunkOf = [];
    private readonly Dictionary<Vector2Int, HashSet<long>> _idsIn = [];
    private readonly HashSet<Vector2Int> _kept = [];

    public IEnumerable<long> Ids => _chunkOf.Keys;

    public bool Contains(long id) => _chunkOf.ContainsKey(id);

    /// <summary>What appears there concerns this client.</summary>
    public bool IsKnown(Vector2 place) => ChunkAt(place) is var chunk && (_kept.Contains(chunk) || _idsIn.ContainsKey(chunk));

    public bool IsKept(Vector2 place) => _kept.Contains(ChunkAt(place));

    /// <summary>Puts an object into the chunk where it stands now.</summary>
    public void Put(long id, Vector2 place)
    {
        var chunk = ChunkAt(place);
        if (_chunkOf.TryGetValue(id, out var old))
        {
            if (old == chunk)
                return;
            Remove(id);
        }
        _chunkOf[id] = chunk;
        if (!_idsIn.TryGetValue(chunk, out var ids))
            _idsIn[chunk] = ids = [];
        ids.Add(id);
    }

    public void Remove(long id)
    {
        if (!_chunkOf.Remove(id, out var chunk))
            return;
        var ids = _idsIn[chunk];
        ids.Remove(id);
        if (ids.Count == 0)
            _idsIn.Remove(chunk);
    }

    /// <summary>Keeps the two chunks on each axis that lie nearest to the point, and so many more to each side.</summary>
    public void KeepAround(int x, int y, int beyond = 0)
    {
        _kept.Clear();
        // From the middle of a chunk on, the next one is nearer than the last.
        var (left, low) = (x / ChunkSize - (x / (ChunkSize / 2) % 2 == 0 ? 1 : 0), y / ChunkSize - (y / (ChunkSize / 2) % 2 == 0 ? 1 : 0));
        for (var column = -beyond; column < 2 + beyond; column++)
        for (var row = -beyond; row < 2 + beyond; row++)
            _kept.Add(new Vector2Int(left + column, low + row));
    }

    /// <summary>Forgets what stands in chunks that are not kept, and answers it.</summary>
    public List<long> TakeOthers()
    {
        var leaving = new List<long>();
        foreach (var (chunk, ids) in _idsIn)
            if (!_kept.Contains(chunk))
                leaving.AddRange(ids);
        foreach (var id in leaving)
            Remove(id);
        return leaving;
    }

    public void KeepRange(int minX, int maxX, int minY, int maxY)
    {
        for (var x = minX; x <= maxX; x++)
        for (var y = minY; y <= maxY; y++)
            _kept.Add(new Vector2Int(x, y));
    }

    public void Clear()
    {
        _chunkOf.Clear();
        _idsIn.Clear();
    }

    private static Vector2Int ChunkAt(Vector2 place) => new((int)place.X / ChunkSize, (int)place.Y / ChunkSize);
}
