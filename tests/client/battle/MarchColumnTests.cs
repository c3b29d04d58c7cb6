using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Columns of 4 by 10 units that march up the map.</summary>
public class MarchColumnTests
{
    private static MarchColumn At(float x, float y, float aheadY = 1) => new(new Vector2(x, y), new Vector2(0, aheadY), new Vector2(2, 5));

    [Theory]
    [InlineData(0, 4, -6)]
    [InlineData(3, 9, -1)]
    [InlineData(0, 10, 0)]
    [InlineData(4, 4, 0)]
    public void It_falls_behind_whoever_goes_before_it(float x, float y, float way) =>
        Assert.Equal(new Vector2(0, way), At(0, 0).FallBehind(At(x, y)));

    [Theory]
    [InlineData(0, 6, 4)]
    [InlineData(-1, 6, 3)]
    [InlineData(3, 6, -1)]
    [InlineData(0, 12, 0)]
    public void It_passes_by_whoever_comes_towards_it(float x, float y, float way)
    {
        var other = At(x, y, aheadY: -1);
        Assert.True(At(0, 0).GoesTowards(other));
        Assert.Equal(new Vector2(way, 0), At(0, 0).StepAside(other));
    }

    [Fact]
    public void Of_two_on_the_same_way_one_is_behind()
    {
        Assert.True(At(0, 0).IsBehind(At(1, 3), tolerance: 1));
        Assert.False(At(1, 3).IsBehind(At(0, 0), tolerance: 1));
        Assert.False(At(0, 0).IsBehind(At(1, 3, aheadY: -1), tolerance: 1));
    }

    [Fact]
    public void Of_two_whose_ways_cross_the_one_farther_from_there_is_behind()
    {
        var crossing = new MarchColumn(new Vector2(-3, 8), Vector2.UnitX, new Vector2(2, 5));
        Assert.True(At(0, 0).IsBehind(crossing, tolerance: 1));
        Assert.False(crossing.IsBehind(At(0, 0), tolerance: 1));
    }
}
