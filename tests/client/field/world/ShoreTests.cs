using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

public class ShoreTests : ViewTest
{
    /// <summary>
    /// The first river runs through the whole world. The second one begins `apart` units from the first one's mouth and is `length` units
    /// long. It has an estuary of its own only where there is room.
    /// </summary>
    [Theory]
    [InlineData(0, 600, 2)]
    [InlineData(70, 600, 2)]
    [InlineData(170, 600, 2)]
    [InlineData(900, 60, 2)]
    [InlineData(900, 600, 3)]
    public void Rivers_may_end_anywhere(float apart, float length, int estuaryCount)
    {
        var map = TerrainManager.Instance.MapInfo!;
        var shore = ShoreLines.Trace(map.Coast).MaxBy(static line => line.Length)!;
        var y = map.Rivers[0].Points[0].Y + apart;
        var beach = shore.Where(point => point.X < 0 && MathF.Abs(point.Y - y) < 60).Max(static point => point.X);
        map.Rivers.RemoveRange(1, map.Rivers.Count - 1);
        map.Rivers.Add(new Course { Width = 8, Points = [new(-900, y), new(beach + length, y)] });

        var estuaries = new List<Estuary>();
        var beaches = Estuary.Part(shore, map, estuaries);

        Assert.Equal((estuaryCount, estuaryCount), (estuaries.Count, beaches.Count));
        Assert.All(estuaries, static one => Assert.Equal(one.LeftBank.Length, one.RightBank.Length));
        Assert.All(estuaries, static one => Assert.NotEmpty(one.LeftBank));
    }
}
