/*
 * Samples each listed drill every 0.02 seconds and checks that its shift ends at exactly zero.
 */
using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

public class DrillTests
{
    [Theory]
    [InlineData(Drill.Charge)]
    [InlineData(Drill.Volley)]
    [InlineData(Drill.Throw)]
    [InlineData(Drill.Rush)]
    public void Whoever_takes_his_turn_begins_and_ends_it_in_his_place_and_never_jumps(Drill drill)
    {
        const float Step = 0.02f;
        const float Fastest = 24;
        // Starting from zero holds the first sample to the same limit as the later ones: 24 * 0.02
        // = 0.48 units per step.
        var last = Vector2.Zero;
        for (var second = 0f; second <= Drills.SecondsOf(drill) - Drills.Raggedness; second += Step)
        {
            var place = Drills.At(drill, second, new Vector2(1, 7)).Shift;
            Assert.True(Vector2.Distance(place, last) < Fastest * Step, $"From {last} to {place} at {second}");
            last = place;
        }
        Assert.Equal(Vector2.Zero, last);
    }
}
