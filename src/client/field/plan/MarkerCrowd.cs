using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>Lets cities on the plan of the world give way to what matters more, where their markers would lie on one another.</summary>
internal sealed class MarkerCrowd
{
    // Of the way from middle to middle at which two markers only touch: as near as this the lesser one is gone, and so far away it is whole.
    private const float Gone = 0.66f;
    private const float Whole = 0.86f;

    // The world is cut into so many squares a side, each with the markers that reach into it.
    private const int Squares = 32;

    private readonly List<FilterMapFieldObjectBase> _markers = [];
    private readonly List<Area>[] _taken = [.. Enumerable.Range(0, Squares * Squares).Select(static _ => new List<Area>())];

    /// <summary>The weightiest first.</summary>
    public ReadOnlySpan<FilterMapFieldObjectBase> Markers => CollectionsMarshal.AsSpan(_markers);

    /// <summary>Other markers stand there now.</summary>
    public void Gather(IEnumerable<FilterMapFieldObjectBase> markers)
    {
        _markers.Clear();
        _markers.AddRange(markers);
        _markers.Sort(static (one, other) => other.Weight.CompareTo(one.Weight));
    }

    /// <summary>To be called whenever they are scaled.</summary>
    public void Arrange()
    {
        foreach (var square in _taken)
            square.Clear();
        foreach (var marker in CollectionsMarshal.AsSpan(_markers))
        {
            var ground = marker.Ground;
            if (ground.Width <= 0)
                continue;
            marker.Room = marker.GivesWay ? RoomFor(ground) : 1;
            // Dots hide nothing.
            if (marker.Room > 0 && !marker.IsFaint)
                Take(ground);
        }
    }

    private float RoomFor(in Area ground)
    {
        var room = 1f;
        var (low, high) = (SquareOf(ground.Min), SquareOf(ground.Max));
        for (var y = low.Y; y <= high.Y; y++)
        for (var x = low.X; x <= high.X; x++)
            foreach (ref readonly var other in CollectionsMarshal.AsSpan(_taken[x + y * Squares]))
            {
                var apart = Vector2.Abs(ground.Centre - other.Centre) * 2 / (ground.Size + other.Size);
                room = MathF.Min(room, (MathF.Max(apart.X, apart.Y) - Gone) / (Whole - Gone));
                if (room <= 0)
                    return 0;
            }
        return room;
    }

    private void Take(in Area ground)
    {
        var (low, high) = (SquareOf(ground.Min), SquareOf(ground.Max));
        for (var y = low.Y; y <= high.Y; y++)
        for (var x = low.X; x <= high.X; x++)
            _taken[x + y * Squares].Add(ground);
    }

    private static Vector2Int SquareOf(Vector2 place)
    {
        const float side = (float)WorldUtil.WorldSize / Squares;
        return new(Math.Clamp((int)(place.X / side), 0, Squares - 1), Math.Clamp((int)(place.Y / side), 0, Squares - 1));
    }
}
