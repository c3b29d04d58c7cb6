using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Shrinks or hides the marker of a city where it would overlap a more important marker, on the map at the farthest zoom.
/// </summary>
internal sealed class MarkerCrowd
{
    // If two markers are nearer to each other than this, the less important one is hidden. 1 is the distance at which they just touch.
    private const float HiddenDistance = 0.66f;

    // If two markers are at least this far apart, the less important one has its full size. 1 is the distance at which they just touch, so
    // they may overlap a little.
    private const float FullSizeDistance = 0.86f;

    // The world is divided into this many squares on each side. Each has a list of the markers that overlap it, which saves time.
    private const int SquaresPerSide = 32;

    private readonly List<FilterMapFieldObjectBase> _markers = [];
    private readonly List<Area>[] _taken = [.. Enumerable.Range(0, SquaresPerSide * SquaresPerSide).Select(static _ => new List<Area>())];

    /// <summary>The markers, with the most important first.</summary>
    public ReadOnlySpan<FilterMapFieldObjectBase> Markers => CollectionsMarshal.AsSpan(_markers);

    /// <summary>Replaces the markers.</summary>
    public void Gather(IEnumerable<FilterMapFieldObjectBase> markers)
    {
        _markers.Clear();
        _markers.AddRange(markers);
        _markers.Sort(static (one, other) => other.Weight.CompareTo(one.Weight));
    }

    /// <summary>Sets how large each marker may be. Must be called whenever the markers' sizes have changed.</summary>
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
            // Cities that are drawn as a mere dot or light take up no room: other markers may overlap them.
            if (marker.Room > 0 && !marker.IsFaint)
                Take(ground);
        }
    }

    // Returns how much of its size (0 to 1) a marker can have on this ground, beside those placed before it.
    private float RoomFor(in Area ground)
    {
        var room = 1f;
        var (low, high) = (SquareOf(ground.Min), SquareOf(ground.Max));
        for (var y = low.Y; y <= high.Y; y++)
        for (var x = low.X; x <= high.X; x++)
            foreach (ref readonly var other in CollectionsMarshal.AsSpan(_taken[x + y * SquaresPerSide]))
            {
                var apart = Vector2.Abs(ground.Centre - other.Centre) * 2 / (ground.Size + other.Size);
                room = MathF.Min(room, (MathF.Max(apart.X, apart.Y) - HiddenDistance) / (FullSizeDistance - HiddenDistance));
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
            _taken[x + y * SquaresPerSide].Add(ground);
    }

    private static Vector2Int SquareOf(Vector2 place)
    {
        const float side = (float)WorldUtil.WorldSize / SquaresPerSide;
        return new(Math.Clamp((int)(place.X / side), 0, SquaresPerSide - 1), Math.Clamp((int)(place.Y / side), 0, SquaresPerSide - 1));
    }
}
