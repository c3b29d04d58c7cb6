using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Each column is 4 units wide and 10 units long, and looks up the map.</summary>
public class MarchColumnTests
{
    private static MarchColumn At(float x, float y) => new(new Vector2(x, y), Vector2.UnitY, new Vector2(2, 5));

    [Theory]
    [InlineData(0, 6, 4)]
    [InlineData(-1, 6, 3)]
    [InlineData(3, 6, -1)]
    [InlineData(0, 12, 0)]
    public void It_makes_room_for_another_one(float x, float y, float way) =>
        Assert.Equal(new Vector2(way, 0), At(0, 0).StepAside(At(x, y)));
}
