using System.Numerics;

namespace Verdanth;

/// <summary>A chain of mountains, which troops cross only at passes.</summary>
[Inline]
public sealed class Ridge : Course
{
    /// <summary>
    /// The beginning of the addresses of the ridge's drawings. "mountains/snow" stands for the mountains "mountains/snow-1",
    /// "mountains/snow-2" and so on, and for the hills "mountains/snow-hill-1" and so on. Where the ridge runs up the map, it has crests
    /// that slope down to one side, such as "mountains/snow-left-1" and "mountains/snow-right-1".
    /// </summary>
    [Required]
    public string Mountains = "";

    /// <summary>The colour of the ground at the mountains' feet.</summary>
    [Required]
    public Color Ground;

    /// <summary>Returns the ridge that a pass leads through; null when there is none.</summary>
    public static Ridge? FindAt(Vector2 pass) => TerrainManager.Instance.MapInfo is { } map ? FindAt(pass, map) : null;

    /// <summary>Returns the ridge of `map` that a pass leads through; null when there is none.</summary>
    public static Ridge? FindAt(Vector2 pass, MapInfo map) => map.Ridges.Find(ridge => ridge.FindPoint(pass) > 0);

    /// <summary>Whether one of the ridge's points lies at this position, and the ridge runs more up the map than across it there.</summary>
    public bool RunsUpAt(Vector2 place)
    {
        var bend = FindPoint(place);
        if (bend < 0)
            return false;
        var way = Bed.Points[bend + 1] - Bed.Points[bend - 1];
        return MathF.Abs(way.Y) > MathF.Abs(way.X);
    }

    // Returns the index of the ridge's point at a position, or -1 when there is none. The ridge's two ends don't count.
    private int FindPoint(Vector2 place)
    {
        for (var i = 1; i < Bed.Points.Length - 1; i++)
            if (Vector2.DistanceSquared(Bed.Points[i], place) < 1)
                return i;
        return -1;
    }
}
