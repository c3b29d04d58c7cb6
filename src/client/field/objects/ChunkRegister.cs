using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Knows the position of each object that the server has sent, and in which area of the map the client keeps objects. The map is cut into
/// square chunks. Objects outside the kept chunks are removed.
/// </summary>
internal sealed class ChunkRegister
{
    /// <summary>Length of a chunk's side, in map units.</summary>
    public const int ChunkSize = MapMeasures.ChunkSide;

    // The client also keeps objects up to this many map units outside the kept chunks, since the screen can show them too when the camera
    // is far away.
    private const float Rim = 50;

    private readonly Dictionary<long, Vector2> _places = [];
    private Area _kept;

    public IEnumerable<long> Ids => _places.Keys;

    public bool Contains(long id) => _places.ContainsKey(id);

    /// <summary>
    /// Whether an object that appears at this position is added: the position must be in the area whose objects the client keeps, or in a
    /// chunk where the client already has an object.
    /// </summary>
    public bool IsKnown(Vector2 place) => IsKept(place) || _places.Values.Any(other => ChunkAt(other) == ChunkAt(place));

    public bool IsKept(Vector2 place) => _kept.Contains(place);

    /// <summary>Adds an object, or notes its new position.</summary>
    public void Put(long id, Vector2 place) => _places[id] = place;

    public void Remove(long id) => _places.Remove(id);

    /// <summary>
    /// Sets the area whose objects the client keeps: the four chunks nearest to the position (two on each axis), and `beyond` more chunks
    /// on each side of them. Objects outside the area stay until `RemoveOutside` is called.
    /// </summary>
    public void KeepAround(int x, int y, int beyond = 0)
    {
        // The area's middle is the chunk corner nearest to the position. Adding half a chunk before the division finds that corner.
        var (right, top) = ((x + ChunkSize / 2) / ChunkSize + beyond, (y + ChunkSize / 2) / ChunkSize + beyond);
        var breadth = 2 * (1 + beyond);
        KeepRange(right - breadth + 1, right, top - breadth + 1, top);
    }

    /// <summary>
    /// Sets the area whose objects the client keeps: the chunks whose indices lie within these bounds, the bounds included. Objects outside
    /// the area stay until `RemoveOutside` is called.
    /// </summary>
    public void KeepRange(int minX, int maxX, int minY, int maxY) =>
        _kept = Area.Between(new Vector2(minX, minY) * ChunkSize, new Vector2(maxX + 1, maxY + 1) * ChunkSize).Grown(Rim);

    /// <summary>Removes the objects outside the kept area, and returns their ids.</summary>
    public List<long> RemoveOutside()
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
