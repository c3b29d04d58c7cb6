using System.Numerics;

namespace Cook.Sprites.Iso;

public enum RoofShape
{
    Hip,
    Gable,
    Shed,
    Flat,
    Dome,
    None,
}

/// <summary>The slopes and gable ends of a roof over a rectangle.</summary>
public sealed class RoofPlan
{
    public List<Slope> Slopes { get; } = [];
    public List<Vector3[]> Gables { get; } = [];

    /// <summary>The shapes that make up the roof's shadow on the ground.</summary>
    public IEnumerable<Vector3[]> Shadow => Slopes.Select(static slope => Array.ConvertAll(slope.Outline(), Grid.Shadow));

    /// <summary>
    /// Plans a roof whose eaves hang out by `over` cells. `alongX` says whether its ridge runs along x or y; with null it follows the
    /// longer side.
    /// </summary>
    public RoofPlan(RoofShape shape, Vector3 low, float width, float depth, float rise, float over, float sweep, bool? alongX = null)
    {
        var along = alongX ?? width >= depth;
        // The far slope of a gable roof is seen from its edge, where overhanging eaves would look like a bare stick.
        var farOver = shape == RoofShape.Gable ? 0 : over;
        float x0 = low.X - over,
            y0 = low.Y - over,
            x1 = low.X + width + (along ? over : farOver),
            y1 = low.Y + depth + (along ? farOver : over),
            z = low.Z;
        Vector3 front = new(x0, y0, z),
            right = new(x1, y0, z),
            back = new(x1, y1, z),
            left = new(x0, y1, z);
        float midX = (x0 + x1) / 2,
            midY = (y0 + y1) / 2,
            top = z + rise;
        var end = MathF.Min(x1 - x0, y1 - y0) / 2;
        if (shape == RoofShape.Gable)
            end = 0;
        if (shape == RoofShape.Shed)
        {
            Slopes.Add(new Slope(front, right, left with { Z = top }, back with { Z = top }, 0));
            Gables.Add([left, front, left with { Z = top }]);
            return;
        }
        if (along)
        {
            Vector3 near = new(x0 + end, midY, top),
                far = new(x1 - end, midY, top);
            Slopes.Add(new Slope(back, left, far, near, sweep));
            Slopes.Add(new Slope(front, right, near, far, sweep));
            if (shape == RoofShape.Gable)
                Gables.Add([new(low.X, low.Y + depth, z), low, new(low.X, midY, z + rise * depth / (depth + 2 * over))]);
            else
            {
                Slopes.Insert(1, new Slope(right, back, far, far, sweep));
                Slopes.Insert(2, new Slope(left, front, near, near, sweep));
            }
        }
        else
        {
            Vector3 near = new(midX, y0 + end, top),
                far = new(midX, y1 - end, top);
            Slopes.Add(new Slope(right, back, near, far, sweep));
            Slopes.Add(new Slope(left, front, far, near, sweep));
            if (shape == RoofShape.Gable)
                Gables.Add([low, new(low.X + width, low.Y, z), new(midX, low.Y, z + rise * width / (width + 2 * over))]);
            else
            {
                Slopes.Insert(0, new Slope(back, left, far, far, sweep));
                Slopes.Add(new Slope(front, right, near, near, sweep));
            }
        }
    }
}
