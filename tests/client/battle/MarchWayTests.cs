using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

/// <summary>An army of 16 by 16 units that marches over 200, from the map's middle.</summary>
public class MarchWayTests
{
    private const float Stride = 4;
    private static readonly Vector2 Half = new(8);

    // Places by how far ahead and to the right their middles lie, and half their width.
    [Theory]
    [InlineData("nothing", 0, 0, new float[0])]
    [InlineData("a flag's post on the line", 10, 16, new float[] { 90, 2, 5 })]
    [InlineData("a quarry beside it", 0, 0, new float[] { 90, 20, 4 })]
    [InlineData("a city to the left, and a post to the right: around both", 18, 28, new float[] { 90, -12, 16, 96, 10, 5 })]
    [InlineData("the same with room between", 4, 9, new float[] { 90, -18, 16, 96, 24, 5 })]
    [InlineData("a post, and behind it another to the other side", 8, 16, new float[] { 60, 3, 5, 130, -3, 5 })]
    public void It_passes_by_what_stands(string what, float least, float most, float[] places)
    {
        foreach (var ahead in (Vector2[])[Vector2.UnitY, -Vector2.UnitX, Vector2.Normalize(new Vector2(1, -1))])
        {
            var way = new MarchWay();
            var (aside, farthest, turns, before) = (0f, 0f, 0, 0f);
            for (var along = 0f; along < 200; along += Stride)
            {
                var column = new MarchColumn(ahead * along, ahead, Half);
                way.Clear(column, 1, 200 - along);
                for (var i = 0; i < places.Length; i += 3)
                    way.Add(ahead * places[i] + column.Right * places[i + 1], new Vector2(places[i + 2]));
                var step = (way.Find(aside) - aside) * Stride / MarchWay.Stretch;
                Assert.InRange(MathF.Abs(step), 0, Stride);
                if (step * before < 0)
                    turns++;
                before = step == 0 ? before : step;
                aside += step;
                farthest = MathF.Max(farthest, MathF.Abs(aside));
                for (var i = 0; i < places.Length; i += 3)
                {
                    var apart = new Vector2(places[i] - along - Stride, places[i + 1] - aside).Length();
                    Assert.True(apart > places[i + 2] + Half.X - 1, $"It walks over {what} at {along}, {aside}");
                }
            }
            Assert.InRange(farthest, least, most);
            Assert.InRange(turns, 0, places.Length / 3);
            Assert.InRange(aside, -0.5f, 0.5f);
        }
    }
}
