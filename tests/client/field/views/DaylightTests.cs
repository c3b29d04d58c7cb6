/*
 * Checks that phases of 1, 10, 1 and 12 hours from six o'clock each fill a quarter of the cycle:
 * noon gives 0.25 + 5/10 × 0.25 = 0.375.
 */
using Xunit;

namespace Verdanth.Tests;

public class DaylightTests
{
    [Theory]
    [InlineData(6.5, 0.125), InlineData(12, 0.375), InlineData(22, 0.8333), InlineData(2, 0.9167)]
    public void The_light_follows_the_hour(double hour, double place) =>
        Assert.Equal(place, FieldEnvironment.GetCyclePosition(DateTime.Today.AddHours(hour), 6, 3600, 36000, 3600, 43200), 0.001);
}
