/*
 * Turns the march direction through the full circle in steps of 5 degrees and checks that PlaceOf
 * puts the leader ahead and his neighbour to the right, and that it undoes SlotOf.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class MarchRanksTests
{
    [Fact]
    public void Whichever_way_an_army_marches_its_leader_is_ahead_and_its_ranks_lie_beside_one_another()
    {
        for (var degrees = 0; degrees < 360; degrees += 5)
        {
            var way = TroopAppearance.Turned(Vector2.UnitY, degrees);
            var ahead = TroopAppearance.PlaceOf(Vector2.UnitY, degrees, fights: false);
            var aside = TroopAppearance.PlaceOf(Vector2.UnitX, degrees, fights: false);
            Assert.True(Vector2.Dot(ahead, way) > 0.7f, $"{degrees}: ahead is {ahead}");
            // For ahead (0, 1) and aside (1, 0) this gives 1; a mirrored formation gives -1 and
            // fails.
            Assert.True(ahead.Y * aside.X - ahead.X * aside.Y > 0.7f, $"{degrees}: to the right of {ahead} is {aside}");
            var place = new Vector2(5, 1);
            var found = TroopAppearance.PlaceOf(TroopAppearance.SlotOf(place, degrees), degrees, fights: false);
            Assert.True(Vector2.Distance(place, found) < 0.001f, $"{degrees}: who should stand at {place} stands at {found}");
        }
    }
}
