/*
 * Checks where BattleLines places armies that fight, and which way they look. Every test builds
 * its own BattleLines on a simple Ground, calls Arrange with all armies and reads the results with
 * Find. BattleLines remembers the ground of a fight from one Arrange or Expect to the next, so
 * many tests arrange twice and change in between what the ground would answer. Distances are
 * mostly given in multiples of Half: two armies that face each other with touching front lines are
 * 2 * Half = 12 apart.
 */
using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Each army is 12 units wide, and its front line lies 6 units before its middle.</summary>
public class BattleLinesTests
{
    private const float Half = 6;

    /// <summary>
    /// Stands in for the map. Without functions, no fight is shifted and no ground is taken. The
    /// functions are called at each search, so a test can change a captured variable between two
    /// calls of Arrange.
    /// </summary>
    private sealed class Ground(Func<MarchColumn, List<MarchColumn>, Vector2>? shift = null, Func<MarchColumn, float>? taken = null)
        : OpenGround
    {
        public override Vector2 FindShift(MarchColumn fight, List<MarchColumn> others, long? campId) =>
            shift?.Invoke(fight, others) ?? Vector2.Zero;

        public override float MeasureTaken(MarchColumn army, List<MarchColumn> others, long? campId) => taken?.Invoke(army) ?? 0;
    }

    /// <summary>
    /// Differs from Foe in the last two flags, of which the last is IsFriend. Setting only IsFriend
    /// to false, as some tests do, gives an enemy that keeps the other flag of an own army.
    /// </summary>
    private static BattleLines.Army Own(long id, long enemy, float x, float y) =>
        new(id, enemy, new Vector2(x, y), Half, Half, false, true);

    private static BattleLines.Army Foe(long id, long enemy, float x, float y) =>
        new(id, enemy, new Vector2(x, y), Half, Half, true, false);

    public static TheoryData<BattleLines.Army[]> Fights =>
        new()
        {
            new[] { Own(1, 2, 0, 0), Foe(2, 1, 0, 9) },
            new[] { Own(1, 9, 5, 0), Own(2, 9, 5, 0), Own(3, 9, 5, 1), Foe(9, 1, 0, 0) },
            // An adventure: two pairs that met in one place, and a third enemy.
            new[] { Own(1, 7, 3, 1), Own(2, 8, 3, 0), Foe(7, 1, 0, 0), Foe(8, 2, 1, 2), Foe(9, 1, 0, 1) },
            new[] { Own(1, 7, 3, 1), Own(2, 7, 3, 0), Foe(7, 1, 0, 0), Foe(8, 1, 1, 2), Foe(9, 1, 0, 1) },
            // A city defends itself against three armies that came by the same road.
            new[] { Own(1, 9, 5, 0), Own(2, 9, 5, 0), Own(3, 9, 5, 1), new(9, 0, Vector2.Zero, 0, 9, true, false) },
        };

    [Theory, MemberData(nameof(Fights))]
    public void Nobody_stands_in_another_and_all_look_at_an_enemy(BattleLines.Army[] armies)
    {
        var lines = new BattleLines(new Ground());
        lines.Arrange(armies);
        // The city has the enemy id 0, as it attacks nobody, and is left out here. The armies that
        // besiege it still find it among their foes below.
        var stands = armies.Where(static one => one.EnemyId != 0).Select(one => (Army: one, Stand: lines.Find(one.Id)!.Value)).ToList();
        Assert.All(
            stands,
            one =>
            {
                // Looks at each pair once, by the higher id. The distance must be at least 1.9 * 6
                // = 11.4, just under the width of an army.
                Assert.All(
                    stands.Where(other => other.Army.Id > one.Army.Id),
                    other => Assert.InRange(Vector2.Distance(one.Stand.Place, other.Stand.Place), 1.9f * Half, 99)
                );
                var foes = armies.Where(other => other.IsFriend != one.Army.IsFriend);
                // The middle of an enemy whose front line touches this army's. The tolerance of 9
                // allows for several armies that share one enemy. A foe without a stand counts
                // where it was given.
                var before = one.Stand.Place + one.Stand.Ahead * 2 * Half;
                Assert.Contains(foes, foe => Vector2.Distance(before, lines.Find(foe.Id)?.Place ?? foe.Place) < 1.5f * Half);
            }
        );
    }

    [Fact]
    public void An_army_finds_a_ground_of_its_own_for_each_fight()
    {
        var shift = new Vector2(7, 3);
        var lines = new BattleLines(new Ground((_, _) => shift));
        lines.Arrange([Own(1, 9, 0, 0), Own(9, 1, 12, 0) with { IsFriend = false }]);
        var moved = lines.Find(1)!.Value.Place;
        // The ground would no longer shift the fight, but the fight still has the ground found
        // before.
        shift = Vector2.Zero;
        lines.Arrange([Own(1, 9, 0, 0), Own(9, 1, 12, 0) with { IsFriend = false }]);
        Assert.Equal(moved, lines.Find(1)!.Value.Place);
        // Both sides are made to forget. The next fight has the same positions and another enemy,
        // so only the missing shift can make its place differ.
        lines.ForgetGround(1, isAhead: false);
        lines.ForgetGround(9, isAhead: false);
        lines.Arrange([Own(1, 8, 0, 0), Own(8, 1, 12, 0) with { IsFriend = false }]);
        Assert.Equal(moved - new Vector2(7, 3), lines.Find(1)!.Value.Place);
    }

    /// <summary>The army keeps the ground that was found when it set out, although another search would find other ground by now.</summary>
    [Theory, InlineData(-90, 5), InlineData(20, 80)]
    public void An_army_fights_a_camp_where_it_was_expected_to(float x, float y)
    {
        var shift = new Vector2(3, -4);
        var lines = new BattleLines(new Ground((_, _) => shift));
        var camp = Foe(9, 1, 0, 0) with { BeforeTents = 3 };
        var expected = lines.Expect(Own(1, 9, x, y), camp);
        // Arrange must not use this answer. Otherwise the army would have to walk on after its
        // arrival.
        shift = new Vector2(-7, 2);
        lines.Arrange([Own(1, 9, expected.X, expected.Y), camp]);
        Assert.Equal(0, Vector2.Distance(expected, lines.Find(1)!.Value.Place), 0.01f);
    }

    [Fact]
    public void An_army_that_comes_from_the_other_side_than_expected_fights_on_open_ground_there()
    {
        // This shift was found for the army's arrival from the left. It comes from the right
        // instead and must stand at 6 + 6 = 12 before the camp, with nothing of the old shift.
        var shift = new Vector2(-18, 0);
        var lines = new BattleLines(new Ground((_, _) => shift));
        lines.Expect(Own(1, 9, -90, 5), Foe(9, 1, 0, 0));
        shift = Vector2.Zero;
        lines.Arrange([Own(1, 9, 20, 0), Foe(9, 1, 0, 0)]);
        Assert.Equal(new Vector2(12, 0), lines.Find(1)!.Value.Place);
    }

    /// <summary>A wood covers the ground to the right of the camp.</summary>
    [Theory, InlineData(2, -90, -1), InlineData(2, 90, -1), InlineData(90, -2, 1)]
    public void An_army_fights_on_a_camps_open_side_if_it_need_not_run_around_the_camp(float x, float y, int side)
    {
        var lines = new BattleLines(new Ground(taken: static fight => fight.Middle.X > 0 ? 1 : 0));
        // Armies from straight below or above can take the left side at little cost, though they
        // come from slightly right of the middle. The one from the far right would have to go
        // around the camp, and so stays on the taken side.
        Assert.Equal(side, MathF.Sign(lines.Expect(Own(1, 9, x, y), Foe(9, 1, 0, 0)).X));
    }

    /// <summary>Both attackers come from the ground between the two camps.</summary>
    [Fact]
    public void Fights_at_two_camps_stay_there_and_only_the_later_one_makes_room()
    {
        var aside = new Vector2(0, 5);
        // The shift shows how many other fights the search was told of: none gives no shift, one
        // gives (0, 5).
        var lines = new BattleLines(new Ground((_, others) => others.Count * aside));
        BattleLines.Army[] first = [Own(1, 8, 9, 0), Foe(8, 1, 0, 0)];
        lines.Arrange(first);
        var stands = Array.ConvertAll(first, one => lines.Find(one.Id)!.Value);
        // The newcomers come first in the list, so the order of the list can't be what lets the
        // earlier fight keep its ground.
        lines.Arrange([Own(2, 9, 11, 0), Foe(9, 2, 20, 0), .. first]);
        Assert.Equal(stands, Array.ConvertAll(first, one => lines.Find(one.Id)!.Value));
        Assert.Equal(new Vector2(20, 0) + aside, lines.Find(9)!.Value.Place);
    }

    /// <summary>Whichever side the army has come from, it stands lower on the map than the giant.</summary>
    [Theory, InlineData(9, 0), InlineData(-9, 1), InlineData(1, 9), InlineData(-1, 9)]
    public void An_army_stands_before_a_giant_and_not_behind_him(float x, float y)
    {
        var lines = new BattleLines(new Ground(static (_, _) => new Vector2(7, 3)));
        lines.Arrange([Own(1, 9, x, y), Foe(9, 1, 0, 0) with { IsTall = true }]);
        // Lower on the map means a smaller Y. The army must be more than 3 units lower.
        Assert.True(lines.Find(1)!.Value.Place.Y < lines.Find(9)!.Value.Place.Y - Half / 2);
        // A giant is never moved to open ground.
        Assert.Equal(0, lines.Find(9)!.Value.Place.Length(), 0.01f);
    }

    [Fact]
    public void An_army_without_room_beside_a_beast_fights_it_from_farther_down_the_map()
    {
        // Ground counts as taken unless its middle lies below -1, so there is no room straight
        // beside the beast.
        var lines = new BattleLines(new Ground(taken: static ground => ground.Middle.Y > -1 ? 1 : 0));
        lines.Arrange([Own(1, 9, -9, 1), Foe(9, 1, 0, 0) with { IsRooted = true, IsTall = true }]);
        Assert.Equal(0, lines.Find(9)!.Value.Place.Length(), 0.01f);
        var stand = lines.Find(1)!.Value.Place;
        Assert.True(stand.X < -Half && stand.Y < -Half / 2);
        // The next army does the same on the other side.
        lines.Arrange([Own(2, 9, 9, 1), Foe(9, 2, 0, 0) with { IsRooted = true, IsTall = true }]);
        Assert.True(lines.Find(2)!.Value.Place is { X: > Half, Y: < -Half / 2 });
    }

    [Theory, InlineData(float.NaN), InlineData(float.PositiveInfinity)]
    public void Who_is_nowhere_leads_nobody_astray(float nowhere)
    {
        // Two armies are lost in the same place, since the difference of two equal infinities is
        // NaN, which would spread through any sum or mean that includes it.
        var lines = new BattleLines(new Ground());
        lines.Arrange([
            Own(1, 9, nowhere, 0),
            Own(2, 9, nowhere, 1),
            Own(3, 9, 5, 0),
            Own(4, 9, 0, 5),
            new(9, 0, Vector2.Zero, 0, 9, true, false),
        ]);
        // A lost army gets no stand, so callers of Find must be ready for null.
        Assert.Null(lines.Find(1));
        Assert.True(float.IsFinite(lines.Find(3)!.Value.Ahead.X));
    }

    /// <summary>The fight stays there, although later searches find other open ground.</summary>
    [Fact]
    public void A_fight_moves_to_open_ground_as_a_whole()
    {
        var brook = new Vector2(7, -3);
        var (usual, dry) = (new BattleLines(new Ground()), new BattleLines(new Ground((_, _) => brook)));
        usual.Arrange([Own(1, 2, 0, 0), Foe(2, 1, 0, 9)]);
        // The shift is turned around after each pass. The second pass would move the fight to (-7,
        // 3) if it searched again, but both armies must still stand at (7, -3) from their usual
        // places.
        for (var time = 0; time < 2; time++, brook = -brook)
        {
            dry.Arrange([Own(1, 2, 0, 0), Foe(2, 1, 0, 9)]);
            foreach (var id in (long[])[1, 2])
                Assert.Equal(usual.Find(id)!.Value.Place + new Vector2(7, -3), dry.Find(id)!.Value.Place);
        }
    }

    [Fact]
    public void A_band_stays_at_its_camp_when_its_attackers_find_dry_ground_above_the_river()
    {
        const float Bank = -Half * 2;
        // Bank is -12: ground whose middle lies below -6 is sent up by 12. Only the attacker may
        // follow such a shift, as the band belongs to its camp.
        var lines = new BattleLines(new Ground(static (fight, _) => fight.Middle.Y < Bank / 2 ? new Vector2(0, -Bank) : Vector2.Zero));
        lines.Arrange([Own(1, 2, -9, -9), Foe(2, 1, 0, 0)]);
        Assert.Equal(0, Vector2.Distance(lines.Find(2)!.Value.Place, Vector2.Zero), 0.01f);
        Assert.True(lines.Find(1)!.Value.Place.Y > Bank / 2);
    }

    [Fact]
    public void A_fight_before_a_camp_turns_off_a_city_from_which_it_cannot_move()
    {
        // No shift is offered here, so the fight can only escape the taken ground below -1 by
        // turning around the camp.
        var lines = new BattleLines(new Ground(taken: static fight => fight.Middle.Y < -1 ? 1 : 0));
        lines.Arrange([Own(1, 2, -9, -9), Foe(2, 1, 0, 0)]);
        Assert.True(lines.Find(1)!.Value.Place.Y > -1);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(-15)]
    public void The_ground_of_a_fight_that_rises_to_one_side_holds_both_armies(float up)
    {
        MarchColumn ground = default;
        // Note shifts nothing. It only keeps the ground that was last searched for, to compare it
        // with the stands.
        var lines = new BattleLines(new Ground(Note));
        var (own, foe) = (Own(1, 2, 0, 0), Foe(2, 1, 20, up));
        lines.Arrange([own, foe]);
        foreach (var one in new[] { own, foe })
        {
            var (place, ahead, _, _) = lines.Find(one.Id)!.Value;
            foreach (var side in (int[])[-1, 1])
            {
                // A rear corner of the army, seen from the middle of the ground. Going back by
                // Line from the army's middle and sideways by HalfWidth gives the points farthest
                // from the enemy, which are the first to stick out if the ground is too small or
                // turned wrongly.
                var corner = place - ahead * one.Line + new Vector2(-ahead.Y, ahead.X) * (side * one.HalfWidth) - ground.Middle;
                Assert.InRange(MathF.Abs(Vector2.Dot(corner, ground.Ahead)), 0, ground.Half.Y + 0.01f);
                Assert.InRange(MathF.Abs(Vector2.Dot(corner, ground.Right)), 0, ground.Half.X + 0.01f);
            }
        }

        Vector2 Note(MarchColumn fight, List<MarchColumn> others)
        {
            ground = fight;
            return Vector2.Zero;
        }
    }

    [Fact]
    public void Friends_fight_from_the_same_side()
    {
        var lines = new BattleLines(new Ground());
        // The second pair has marched past each other: friend and foe have changed sides.
        lines.Arrange([Own(1, 7, 3, 1), Own(2, 8, -3, 4), Foe(7, 1, 0, 0), Foe(8, 2, 0, 4)]);
        // Both comparisons are exact: the pairs share one direction, and their foes stand in one
        // line.
        Assert.Equal(lines.Find(1)!.Value.Ahead, lines.Find(2)!.Value.Ahead);
        Assert.Equal(lines.Find(7)!.Value.Place.X, lines.Find(8)!.Value.Place.X);
    }

    /// <summary>
    /// The walls form a rhombus that reaches 12 to each side and 6 up and down. A point lies
    /// outside if |x| / 12 + |y| / 6 is more than 1: (6, -3) gives 0.5 + 0.5 = 1 and is just on the
    /// wall.
    /// </summary>
    private static BattleLines.Army City => new(9, 0, Vector2.Zero, 0, 9, true, false, new Vector2(12, 6));

    /// <summary>All besiegers come from the right.</summary>
    [Fact]
    public void Besiegers_take_both_front_walls_before_anybody_waits_behind_them_and_keep_theirs()
    {
        var lines = new BattleLines(new Ground());
        var first = Storm(4)[0];
        // The front walls are the two lower ones. A lone besieger stands before the right one,
        // from where it came, and takes both.
        Assert.True(first is { Place: { X: > 0, Y: < 0 }, TakesBoth: true });
        var both = Storm(4, 2);
        // The second besieger takes over the left wall. The first one doesn't move, and only loses
        // TakesBoth.
        Assert.Equal(first with { TakesBoth = false }, both[0]);
        Assert.True(both[1].Place is { X: < 0, Y: < 0 });
        // The newcomers have lower ids than the first besieger, but that must not win them a wall.
        var all = Storm(4, 2, 1, 3);
        Assert.Equal(both, all[..2]);
        foreach (var (number, one) in all.Index())
        {
            // The middle of the army's front line as a share of the walls' reach. Even the
            // foremost point must stay outside.
            var front = Vector2.Abs(one.Place + one.Ahead * Half) / City.Walls;
            Assert.True(front.X + front.Y > 1, $"{one.Place} is within the walls");
            Assert.All(all[..number], other => Assert.InRange(Vector2.Distance(one.Place, other.Place), 1.99f * Half, 99));
        }
        // The army at the right wall is gone. The other one stays at the left wall instead of
        // moving over, and now takes both.
        Assert.Equal(both[1] with { TakesBoth = true }, Storm(2)[0]);

        BattleLines.Stand[] Storm(params long[] ids)
        {
            // All calls use the same lines, so each siege goes on from the one before. The ids
            // give the order in the list, and the stands come back in that order.
            lines.Arrange([.. ids.Select(static id => Own(id, 9, 5, 4)), City]);
            return Array.ConvertAll(ids, id => lines.Find(id)!.Value);
        }
    }

    /// <summary>Both besiegers come from the right.</summary>
    [Theory, InlineData(5, false), InlineData(20, true)]
    public void A_second_besieger_waits_behind_the_first_one_where_roofs_lie_before_the_other_wall(float taken, bool waits)
    {
        // Only ground to the left of the city is taken, by 5 or by 20. The smaller amount is put
        // up with, while the larger one makes waiting behind the first army the better choice.
        var lines = new BattleLines(new Ground(taken: ground => ground.Middle.X < 0 ? taken : 0));
        lines.Arrange([Own(1, 9, 5, 4), Own(2, 9, 5, 4), City]);
        Assert.True(lines.Find(1)!.Value.Place.X > 0);
        Assert.Equal(waits, lines.Find(2)!.Value.Place.X > 0);
        // While the second besieger waits, nobody stands at the other wall, so the first one still
        // takes both.
        Assert.Equal((waits, false), (lines.Find(1)!.Value.TakesBoth, lines.Find(2)!.Value.TakesBoth));
    }

    [Fact]
    public void Who_falls_upon_a_besieger_does_not_stand_in_the_place_that_he_storms()
    {
        var lines = new BattleLines(new Ground());
        // The besieged place is the last in the list, and must count for the armies before it all the same.
        lines.Arrange([Foe(1, 3, 3, -1), Foe(2, 3, 2, 0), Own(3, 9, 5, 0), new(9, 0, Vector2.Zero, 0, 9, true, false)]);
        Assert.All(
            (long[])[1, 2],
            id =>
            {
                var stand = lines.Find(id)!.Value;
                // At least 9 + 6 = 15 from the middle of the besieged place, so that no attacker
                // stands in it.
                Assert.InRange(stand.Place.Length(), 9 + Half, 99);
                // Both attackers look straight at the besieger, each from its own direction.
                Assert.Equal(lines.Find(3)!.Value.Place, stand.Place + stand.Ahead * 2 * Half);
            }
        );
        Assert.InRange(Vector2.Distance(lines.Find(1)!.Value.Place, lines.Find(2)!.Value.Place), 1.9f * Half, 99);
    }

    [Fact]
    public void In_a_stage_open_ground_stays_between_both_sides_however_many_they_are()
    {
        var lines = new BattleLines(new Ground());
        BattleLines.Army[] armies = [Own(1, 7, 3, 1), Own(2, 8, 3, 0), Own(3, 8, 3, 2), Foe(7, 1, 0, 0), Foe(8, 2, 1, 2), Foe(9, 1, 0, 1)];
        // The field is bounded in Y, here from -50 to 50. The two sides face each other along X.
        lines.Arrange(armies, narrowField: (-50, 50));
        var stands = armies.ToLookup(static one => one.IsFriend, one => lines.Find(one.Id)!.Value.Place);
        // The foremost line of each side: the foes stand to the left and look right, the own
        // armies the other way round. Both lines must lie at the same X, so that no army reaches
        // past the other side's front.
        var fronts = (Foes: stands[false].Max(static place => place.X) + Half, Own: stands[true].Min(static place => place.X) - Half);
        Assert.InRange(fronts.Own - fronts.Foes, -0.01f, 0.01f);
        foreach (var side in stands)
        {
            var heights = side.Select(static place => place.Y).Order().ToList();
            // Neighbours in a row are between 10.2 and 18 apart, so they neither overlap much nor
            // leave a gap for another army.
            Assert.All(heights.Zip(heights.Skip(1)), static next => Assert.InRange(next.Second - next.First, 1.7f * Half, 3 * Half));
        }
    }

    [Fact]
    public void In_a_stage_all_look_at_the_last_enemy_and_the_fight_stays_where_it_is()
    {
        var lines = new BattleLines(new Ground());
        BattleLines.Army[] armies = [Own(1, 9, 3, 1), Own(2, 9, 3, 0), Foe(9, 1, 0, 0)];
        lines.Arrange(armies, narrowField: (-50, 50));
        var first = Array.ConvertAll(armies, one => lines.Find(one.Id)!.Value);
        Assert.All(first[..2], stand => Assert.InRange(Vector2.Distance(stand.Place + stand.Ahead * 2 * Half, first[2].Place), 0, 0.01f));
        // All armies have now arrived where they are to stand.
        lines.Arrange(armies.Zip(first, static (army, stand) => army with { Place = stand.Place }), narrowField: (-50, 50));
        Assert.Equal(first, Array.ConvertAll(armies, one => lines.Find(one.Id)!.Value));
    }

    /// <summary>The armies that don't fit into the enemy's row stand in the rows beside it.</summary>
    [Fact]
    public void In_a_stage_a_single_enemy_keeps_its_row_and_all_who_fight_it_have_room_on_the_field()
    {
        var lines = new BattleLines(new Ground());
        BattleLines.Army[] friends = [Own(1, 9, 40, 0), Own(2, 9, 40, 12), Own(3, 9, 40, -12), Own(4, 9, 40, 24), Own(5, 9, 40, -24)];
        // Five rows of 12 just fit, as their middles span 4 * 12 = 48, the whole way from -24 to
        // 24. The enemy is in the lowest row, so its opponents can't spread evenly to both sides
        // of it.
        lines.Arrange([.. friends, Foe(9, 1, 0, -24)], narrowField: (-24, 24));
        Assert.Equal(-24, lines.Find(9)!.Value.Place.Y, 0.01f);
        var heights = friends.Select(one => lines.Find(one.Id)!.Value.Place.Y).Order().ToList();
        Assert.InRange(heights[0], -24.01f, 0);
        Assert.InRange(heights[^1], 0, 24.01f);
        // Four gaps of at least 11.4 need 45.6 of the 48 units, so the armies must use nearly the
        // whole field.
        Assert.All(heights.Zip(heights.Skip(1)), static next => Assert.InRange(next.Second - next.First, 1.9f * Half, 3 * Half));
    }
}
