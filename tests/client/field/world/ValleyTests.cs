/*
 * Checks that `Valleys.Clear` moves or drops a mountain that would cover a river, and leaves
 * others as they are. A mark is cleared once and then tested at several camera distances, since
 * `Growth` enlarges it with distance while `ShareAt` lowers the share of marks that are drawn.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Tests that mountains and rivers never hide one another. From farther away, mountains are drawn larger and rivers run in larger bends.
/// </summary>
public class ValleyTests
{
    private static readonly Curve Growth = Curve.Lines((2400, 1), (56_000, 9.5f));
    private static readonly Sprite Peak = new()
    {
        Name = "peak",
        Texture = new Texture(64, 64),
        Pixels = new Area(0, 0, 64, 64),
        Size = new Vector2(64, 64),
        Drawn = new Area(0, 0, 64, 64),
        Pivot = new Vector2(0.5f, 0),
    };

    private static float ShareAt(float growth) => 1 / growth;

    [Theory]
    [InlineData(-400, 0)]
    [InlineData(-60, 0)]
    [InlineData(20, 0)]
    [InlineData(-60, 0.3f)]
    public void A_mountain_steps_aside_or_goes(float south, float rank)
    {
        var river = Way.Through([new(0, 4000), new(8000, 4000)], 16, Way.Spacing);
        var mark = new Valleys([river], Growth, ShareAt).Clear(new(new Vector2(4000, 4000 + south), Peak, 26, rank));
        // Growth is about 1.41, 3.79 and 9.5 here, and the share about 0.71, 0.26 and 0.11. A rank
        // of 0.3 is thus drawn at the first distance alone.
        foreach (var distance in (ReadOnlySpan<float>)[5000, 20_000, 56_000])
        {
            var growth = Growth.At(distance);
            var ground = mark.Grown(growth, ShareAt(growth));
            Assert.True(mark.Rank >= ShareAt(growth) || ground.Y > 4000 || ground.Top < 4000 + ground.Height * 0.2f);
        }
    }

    [Fact]
    public void One_that_hides_nothing_stays()
    {
        var river = Way.Through([new(0, 4000), new(8000, 4000)], 16, Way.Spacing);
        // The foot lies beyond the river and the peak rises away from it.
        var mark = new StrewnDrawings.Mark(new Vector2(4000, 4400), Peak, 26, 0);
        Assert.Equal(mark, new Valleys([river], Growth, ShareAt).Clear(mark));
    }
}
