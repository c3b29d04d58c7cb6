using Xunit;

namespace Verdanth.Tests;

public class StreetPlanTests
{
    private const int Half = 9;

    // Plans the streets around the temple and the given buildings. Each has the x and y of its lowest cell, and the length of its side in
    // cells.
    private static StreetPlan Plan(params (int X, int Y, int Size)[] buildings) =>
        new(
            Half,
            (x, y) =>
                !buildings
                    .Append((-2, -2, 4))
                    .Any(one => x >= one.Item1 && x < one.Item1 + one.Item3 && y >= one.Item2 && y < one.Item2 + one.Item3)
        );

    [Fact]
    public void Streets_run_straight_through_an_empty_city()
    {
        var plan = Plan();
        Assert.All(plan.Cells, static cell => Assert.True(cell.X is -1 or 0 || cell.Y is -1 or 0));
        // From each gate a street of two cells' width leads to the square in the middle.
        Assert.Equal(4 * 2 * (Half - StreetPlan.SquareHalf), plan.Cells.Count);
    }

    [Fact]
    public void A_street_bends_around_a_building_and_comes_back()
    {
        var plan = Plan((4, -2, 3));
        Assert.DoesNotContain(plan.Cells, static cell => cell.X is >= 4 and < 7 && cell.Y is >= -2 and < 1);
        Assert.Contains((Half - 1, 0), plan.Cells);
        Assert.Contains((Half - 1, -1), plan.Cells);
        // The street passes the building on the side that is nearer.
        Assert.Contains((5, 1), plan.Cells);
        Assert.All(plan.Ways, static way => Assert.NotEmpty(way));
    }

    [Fact]
    public void Where_there_is_little_room_a_street_is_narrow()
    {
        // Only the cells with y = 0 are free between two rows of buildings.
        var plan = Plan((4, 1, 3), (4, 4, 3), (4, 7, 3), (4, -3, 3), (4, -6, 3), (4, -9, 3));
        Assert.Contains((5, 0), plan.Cells);
        Assert.DoesNotContain((5, -1), plan.Cells);
    }

    [Fact]
    public void A_gate_that_is_built_in_has_no_street()
    {
        var plan = Plan((6, -3, 3), (6, 0, 3));
        Assert.Equal([false, true, true, true], plan.Ways.Select(static way => way.Length > 0));
    }
}
