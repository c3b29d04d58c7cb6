/*
 * Pins down edge cases of MathUtil: where bearings start, what a zero divisor yields, how negative
 * amounts round, whether touching shapes overlap and what lies outside a grid. The tests do not
 * build on each other, and most expected values can be worked out by hand from the literals.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class MathTests : ClientTest
{
    /// <summary>
    /// The point (-0.001, 1) lies at about 359.94 degrees, which rounds to 360 and is not wrapped
    /// to 0.
    /// </summary>
    [Theory]
    [
        InlineData(1, 0, 90),
        InlineData(0, -1, 180),
        InlineData(-1, 0, 270),
        InlineData(0, 0, 0),
        InlineData(-0.001f, 1, 360),
        InlineData(3, 3, 45)
    ]
    public void Bearings_run_clockwise_from_up(float x, float y, int degree) =>
        Assert.Equal(degree, MathUtil.GetDegree(new(7, -2), new(7 + x, -2 + y)));

    [Fact]
    public void Division_by_nothing_gives_the_default()
    {
        Assert.Equal(7, MathUtil.SafeDivide(1, 0, 7));
        Assert.Equal(7, MathUtil.SafeDivide(1L, 0L, 7L));
        Assert.Equal(7, MathUtil.SafeDivide(1.0, -0.0, 7.0));
        // Two epsilons are not exactly zero, but the float version treats so small a divisor as
        // zero.
        Assert.Equal(7, MathUtil.SafeDivide(1f, 2 * float.Epsilon, 7f));
        Assert.Equal(-3, MathUtil.SafeDivide(7, -2, 0));
    }

    /// <summary>
    /// The digit is an exponent: 5 makes the unit 100,000, and 12,345,678 lies between 123 and 124
    /// units. Up and down keep their direction below zero, so -1234 goes up to -1200.
    /// </summary>
    [Theory]
    [
        InlineData(12_345_678, 5, 12_400_000, 12_300_000),
        InlineData(999, 3, 1000, 0),
        InlineData(-1234, 2, -1200, -1300),
        InlineData(5, 0, 5, 5)
    ]
    public void Amounts_are_rounded_at_a_power_of_ten(long value, int digit, double up, double down) =>
        Assert.Equal((up, down), (MathUtil.IntegerCeil(value, digit), MathUtil.IntegerFloor(value, digit)));

    [Fact]
    public void Boxes_that_touch_do_not_overlap_but_circles_do()
    {
        var box = new MathUtil.Bounds2D(0, 0, 2, 2);
        Assert.False(box.Intersects(new(2, 0, 4, 2)) || box.Contains(new(0, 1, 0)));
        Assert.True(box.Contains(new(1, 1, 99)));
        Assert.True(MathUtil.Bounds2D.TryGetIntersection(box, new(1, -1, 3, 1), out var area));
        Assert.Equal(new(1, 0, 2, 1), area);
        Assert.False(MathUtil.Bounds2D.TryGetIntersection(box, new(0, 2, 2, 4), out area));
        Assert.Equal(default, area);

        // The circle's centre is 1 away from the edge at x = 1, so a radius of 1 just touches.
        Assert.True(MathUtil.CheckOverlap2D(0, 0, 1, 1, 2, 0.5f, 1));
        Assert.False(MathUtil.CheckOverlap2D(0, 0, 1, 1, 2, 0.5f, 0.999f));
        Assert.True(MathUtil.Contains(new Area(0, 0, 1, 1), new Area(0, 0, 1, 1)));
    }

    [Fact]
    public void A_matrix_can_be_taken_apart_again()
    {
        var (position, rotation, scale) = (new Vector3(1, 2, 3), Geometry.Rotation(new(20, 30, 40)), new Vector3(2, 3, 4));
        var matrix = MathUtil.GetTransformMatrix(position, rotation, scale);
        var target = new SceneObject("target");
        MathUtil.FromMatrix(target, matrix);
        var local = new Vector3(-3, 5, 1);
        // Comparing a transformed point checks position, rotation and scale together, and avoids
        // comparing quaternions, where q and -q are the same rotation.
        Assert.True(Vector3.Distance(target.ToWorldPoint(local), MathUtil.GetAddLocalPos(matrix, local)) < 0.0001f);
        Assert.True(Vector3.Distance(scale, target.LocalScale) < 0.0001f);
    }

    [Fact]
    public void A_window_of_a_grid_is_padded_beyond_the_grid()
    {
        string[] grid = ["a", "b", "c", "d", "e", "f"];
        // The last two numbers are exclusive ends. Cells are read at y * 3 + x, so columns 1 to 3
        // of row 0 are indices 1, 2 and 3.
        Assert.Equal(["b", "c", "d"], MathUtil.TakeFrom2DArray(grid, 3, 1, 0, 4, 1));
        // Row 2 would be indices 6 and 7 of six elements, hence the nulls.
        Assert.Equal(["d", "e", null, null], MathUtil.TakeFrom2DArray(grid, 3, 0, 1, 2, 3));
    }

    [Fact]
    public void Cells_are_keys() =>
        Assert.Equal("found", new Dictionary<MathUtil.Coordinate2DInt, string> { [new(1, 2)] = "found" }[new Vector2Int(1, 2)]);
}
