using System.Numerics;

namespace Cook.Sprites.Iso;

/// <summary>Something that stands in an isometric picture, whose solids are drawn from back to front.</summary>
public abstract class Solid
{
    /// <summary>`Low` and `High` are two corners of the box that the solid fills: x and y in cells, z in units.</summary>
    public Vector3 Low { get; protected init; }
    public Vector3 High { get; protected init; }

    /// <summary>Decides which of two solids is drawn first when their boxes overlap: that with the lower value.</summary>
    public float Lift { get; set; }

    /// <summary>True for something on the ground, which shadows fall on.</summary>
    public virtual bool IsFlat => false;

    public abstract void Draw(Brush brush);

    /// <summary>The flat shapes that make up the solid's shadow on the ground.</summary>
    public virtual IEnumerable<Vector3[]> Shadow => BoxShadow(Low, High);

    // How far around its foot a solid darkens the ground, in cells. It does so on the sunny side too.
    private const float FootShade = 0.07f;

    /// <summary>Returns the shadow of a box: the ground around its foot, the shadow of its top, and what lies between them.</summary>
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
    /// True when this solid stands behind the other and must be drawn first. False when each is behind the other in a different direction,
    /// since they do not cover each other then.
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
