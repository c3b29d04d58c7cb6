using System.Numerics;
using DataCenter;
using Xunit;

namespace Tests.Data;

public class RiverBedTests
{
    // The search leaves out what is far away.
    [Fact]
    public void Whatever_is_near_the_water_is_found()
    {
        var bed = new RiverBed([new(0, 0), new(300, 80), new(500, -200), new(480, 300), new(900, 310)], 10);
        var chance = new Random(1);
        for (var i = 0; i < 3000; i++)
        {
            var place = new Vector2(chance.Next(-100, 1000), chance.Next(-300, 400));
            var nearest = bed.Points.Min(point => Vector2.Distance(point, place));
            // The way between two points is at most half a step nearer than they are.
            if (nearest < 25)
                Assert.True(bed.Floods(place, 20), $"{place}");
            if (nearest > 40)
                Assert.False(bed.Floods(place, 20), $"{place}");
        }
    }
}
