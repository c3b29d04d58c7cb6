using System.Numerics;

namespace Cook.Sprites.Iso;

/// <summary>Something that stands in a picture and has a place in the order from back to front.</summary>
public abstract class Solid
{
    /// <summary>The room it takes: cells on the ground, units in height.</summary>
    public Vector3 Low { get; protected init; }
    public Vector3 High { get; protected init; }

    /// <summary>Decides where the room of two solids overlaps; higher comes later.</summary>
    public float Lift { get; set; }

    /// <summary>Lies on the ground: shadows fall on it.</summary>
    public virtual bool IsFlat => false;

    public abstract void Draw(Brush brush);

    /// <summary>Flat shapes on the ground that lie in its shadow.</summary>
    public virtual IEnumerable<Vector3[]> Shadow => BoxShadow(Low, High);

    // In cells: a solid darkens the ground close around its foot, on the sunny side too.
    private const float FootShade = 0.07f;

    /// <summary>The shadow of a box: its foot, its top thrown on the ground, and what lies between.</summary>
    protected static IEnumerable<Vector3[]> BoxShadow(Vector3 low, Vector3 high)
    {
        Vector3[] foot = [low, new(high.X, low.Y, low.Z), new(high.X, high.Y, low.Z), new(low.X, high.Y, low.Z)];
        var near = Array.ConvertAll(foot, Grid.Shadow);
        var far = Array.ConvertAll(foot, corner => Grid.Shadow(corner with { Z = high.Z }));
        var rim = new Vector3(FootShade, FootShade, 0);
        var (from, to) = (low - rim, high + rim);
        Vector3[] around = [from, new(to.X, from.Y, low.Z), new(to.X, to.Y, low.Z), new(from.X, to.Y, low.Z)];
        yield return Array.ConvertAll(around, Grid.Shadow);
        yield return far;
        for (var i = 0; i < 4; i++)
        {
            var next = (i + 1) % 4;
            yield return [near[i], near[next], far[next], far[i]];
        }
    }

    /// <summary>
    /// True when this solid stands behind the other and must be drawn first. Two that are apart in contrary directions
    /// do not cover each other.
    /// </summary>
    public bool IsBehind(Solid other)
    {
        var (behind, before) = (IsBeyond(other), other.IsBeyond(this));
        if (behind || before)
            return behind && !before;
        return Lift != other.Lift ? Lift < other.Lift : Depth > other.Depth;
    }

    private bool IsBeyond(Solid other)
    {
        const float touch = 0.02f;
        return Low.X >= other.High.X - touch || Low.Y >= other.High.Y - touch || High.Z <= other.Low.Z + touch;
    }

    private float Depth => (Low.X + High.X + Low.Y + High.Y) / 2 - (Low.Z + High.Z) / 100;
}
