using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The objects that the server has told of by place: the map is cut into chunks, and those that are left behind take their objects with
/// them.
/// </summary>
internal sealed class ChunkRegister
{
    public const int ChunkSize = 200;

    // Units beside the kept chunks from where something is still seen at the edge of a wide view.
    private const float Rim = 50;

    private readonly Dictionary<long, Vector2> _places = [];
    private Area _kept;

    public IEnumerable<long> Ids => _places.Keys;

    public bool Contains(long id) => _places.ContainsKey(id);

    /// <summary>What appears there concerns this client.</summary>
    public bool IsKnown(Vector2 place) => IsKept(place) || _places.Values.Any(other => ChunkAt(other) == ChunkAt(place));

    public bool IsKept(Vector2 place) => _kept.Contains(place);

    /// <summary>Puts an object where it stands now.</summary>
    public void Put(long id, Vector2 place) => _places[id] = place;

    public void Remove(long id) => _places.Remove(id);

    /// <summary>Keeps the two chunks on each axis that lie nearest to the point, and so many more to each side.</summary>
    public void KeepAround(int x, int y, int beyond = 0)
    {
        // The nearest lines between chunks lie in their middle.
        var (right, top) = ((x + ChunkSize / 2) / ChunkSize + beyond, (y + ChunkSize / 2) / ChunkSize + beyond);
        var breadth = 2 * (1 + beyond);
        KeepRange(right - breadth + 1, right, top - breadth + 1, top);
    }

    /// <summary>Keeps these chunks; the last ones are inside.</summary>
    public void KeepRange(int minX, int maxX, int minY, int maxY) =>
        _kept = Area.Between(new Vector2(minX, minY) * ChunkSize, new Vector2(maxX + 1, maxY + 1) * ChunkSize).Grown(Rim);

    /// <summary>Forgets what stands elsewhere, and answers it.</summary>
    public List<long> TakeOthers()
    {
        var leaving = new List<long>();
        foreach (var (id, place) in _places)
            if (!IsKept(place))
                leaving.Add(id);
        leaving.ForEach(Remove);
        return leaving;
    }

    public void Clear() => _places.Clear();

    private static Vector2Int ChunkAt(Vector2 place) => new((int)place.X / ChunkSize, (int)place.Y / ChunkSize);
}
