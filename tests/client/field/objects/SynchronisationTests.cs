using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class SynchronisationTests : MapTest
{
    private static readonly Vector2 Here = new(1000, 1000);
    private static readonly Vector2 Beyond = new(1000, 1500);

    // The ids of all objects that the client knows, in order.
    private string Known()
    {
        Runtime.Step(5);
        return string.Join(" ", Objects.FieldObjects.Select(one => one.ObjectId).Order());
    }

    [Fact]
    public void What_stands_around_the_view_point_comes_and_goes_with_it()
    {
        Enter();
        Assert.NotNull(Me.MyCityData);
        var home = Me.CityPosition;
        Runtime.Step(20);
        var first = Standing();
        Assert.True(Objects.FieldObjects.Count() > 3, first);
        Assert.Contains(Me.MyCityData, Field.Shown);
        // Buildings that alliances hold are drawn from farther away.
        Assert.All(
            Field.Shown.Where(static one => !one.IsMine() && one is not FieldObjectOccupiedBuilding),
            one => Assert.True(Camera.InjectionBoundRect.Contains(one.GetWorldPosition()))
        );

        Look(home + new Vector2(600, 0));
        Assert.Equal([$"{Me.CityObjectId}"], Known().Split(' ').Intersect(first.Split(' ')));
        Look(home);
        Assert.Equal(first, Standing());

        // Leaves out neighbours' troops, which come and go by themselves.
        string Standing() =>
            string.Join(" ", Known().Split(' ').Where(static id => Objects.GetFieldObject(long.Parse(id)) is not FieldObjectUserTroop));
    }

    /// <summary>
    /// All objects in view must be known at once: when the camera moves a little, no further ones may appear in the part that was in view
    /// before. This also holds where the camera has never been.
    /// </summary>
    [Theory]
    [InlineData("with icons", 2700, 0, 240)]
    [InlineData("from near", 1190, 6, 100)]
    public void The_map_has_no_empty_edge(string shown, float distance, int newPlaces, float aside)
    {
        Enter();
        FilterViewTerrainManager.Instance.EnterWorld();
        Camera.DistanceFromViewPoint = distance;
        // Shortly before the middle of a chunk, the view reaches farthest beyond the chunks that are loaded.
        var places = Enumerable.Range(0, newPlaces).Select(static i => new Vector2(2099, 1100 + 500 * i)).Append(Me.CityPosition);
        foreach (var place in places)
        {
            Look(place);
            var seen = Camera.ViewBox2D;
            var fromHere = StandingIn(seen);
            foreach (var way in new Vector2[] { new(-aside, 0), new(aside, 0), new(0, -aside / 2), new(0, aside / 2) })
            {
                Look(place + way);
                Assert.True(StandingIn(seen).IsSubsetOf(fromHere), $"{shown} something appears at {place}");
            }
        }
    }

    private HashSet<long> StandingIn(Area seen)
    {
        Runtime.Step(20);
        return
        [
            .. Objects
                .FieldObjects.Where(one => one is not FieldObjectTroop && seen.Contains(one.GetWorldPosition()))
                .Select(static one => one.ObjectId),
        ];
    }

    /// <summary>On each axis the two chunks nearest to the point are kept.</summary>
    [Theory]
    [InlineData(250, 150, "0,0 0,1 1,0 1,1")]
    [InlineData(399, 399, "1,1 1,2 2,1 2,2")]
    [InlineData(400, 500, "1,2 1,3 2,2 2,3")]
    public void The_chunks_around_a_point_are_kept(int x, int y, string chunks)
    {
        var register = new ChunkRegister();
        register.KeepAround(x, y);
        var kept =
            from column in Enumerable.Range(0, 6)
            from row in Enumerable.Range(0, 6)
            where register.IsKept(new Vector2(column, row) * 200 + new Vector2(100))
            select $"{column},{row}";
        Assert.Equal(chunks, string.Join(" ", kept));
    }

    [Fact]
    public void A_record_that_cannot_be_used_costs_that_one_object()
    {
        Objects.SC_LOAD_NEIGHBORS([
            Records.Gather(1, Here),
            Records.Monster(2, Here, templateId: 777),
            new FieldObjectData { objectId = 3, battleData = new() },
            null!,
            Records.Monster(4, Here),
        ]);
        Assert.Equal("1 4", Known());
        // When the server sends a usable record of the object later, the client takes it.
        Objects.SC_LOAD_NEIGHBORS([Records.Monster(2, Here), Records.Gather(1, Here)]);
        Assert.Equal("1 2 4", Known());
    }

    [Fact]
    public void New_objects_count_only_near_the_view_point_and_cities_never_come_alone()
    {
        Look(Here);
        Objects.SC_SPAWN_FIELD_OBJECT([Records.Gather(1, Here), Records.Gather(2, Beyond), Records.City(3, Here)], isMainChunk: true);
        Assert.Equal("1", Known());
        Look(Beyond);
        Objects.SC_LOAD_NEIGHBORS([Records.Gather(2, Beyond), Records.City(3, Beyond)]);
        Assert.Equal("2 3", Known());
        Objects.SC_DESPAWN_FIELD_OBJECT([3, 9, 2]);
        Assert.Equal("3", Known());
    }

    /// <summary>The client works off these messages later. The latest one about an object counts.</summary>
    [Fact]
    public void Messages_that_overtake_each_other_leave_no_ghosts()
    {
        Look(Here);
        Objects.SC_SPAWN_FIELD_OBJECT([Records.Gather(1, Here)], isMainChunk: true);
        Objects.SC_DESPAWN_FIELD_OBJECT([1]);
        Assert.Equal("", Known());
        Objects.SC_SPAWN_FIELD_OBJECT([Records.Gather(1, Here)], isMainChunk: true);
        Assert.Equal("1", Known());

        // The camera goes away and comes back at once.
        Objects.ResyncObject((int)Beyond.X, (int)Beyond.Y);
        Objects.ResyncObject((int)Here.X, (int)Here.Y);
        Objects.SC_LOAD_NEIGHBORS([Records.Gather(1, Here)]);
        Assert.Equal("1", Known());

        // This message belongs to a field that the player leaves before it is handled.
        Objects.SC_LOAD_NEIGHBORS([Records.Gather(5, Here)]);
        Objects.DestroyAllFieldObjects(EDestroyReason.ChunkSync);
        Assert.Equal("", Known());
        Assert.Empty(Field.Shown);
    }

    [Fact]
    public void A_troop_goes_with_the_chunk_to_which_it_has_walked()
    {
        Look(Here);
        Objects.SC_LOAD_NEIGHBORS([Records.UserTroop(1, new Vector2(950, 950)), Records.UserTroop(2, new Vector2(950, 950))]);
        Known();
        var far = new Vector2(1150, 950);
        Objects.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(
            new()
            {
                updatedOptimized =
                [
                    new UpdateTroopMoveData
                    {
                        objectId = 1,
                        moveData = Records.Stop(far),
                        position = far,
                    },
                ],
            }
        );
        // Moves the camera so that only the chunks on the left are kept.
        Look(new Vector2(800, 1000));
        Assert.Equal("2", Known());
    }

    [Fact]
    public void What_a_wide_view_still_shows_at_its_edge_stays()
    {
        Look(Here);
        Objects.SC_LOAD_NEIGHBORS([Records.Gather(1, new Vector2(1030, 1000)), Records.Gather(2, new Vector2(1070, 1000))]);
        Assert.Equal("1 2", Known());
        // From here, the nearest chunks end at x = 1000.
        Look(new Vector2(899, 1000));
        Assert.Equal("1", Known());
    }

    [Fact]
    public void What_a_flight_passes_stays_until_it_has_arrived()
    {
        Look(Here);
        Objects.SC_LOAD_NEIGHBORS([Records.Gather(1, Here)]);
        Known();
        var flight = Camera.FlyTo(new CameraView(Beyond, 400), 1);
        Objects.SC_LOAD_NEIGHBORS([Records.Gather(2, Beyond)]);
        Assert.Equal("1 2", Known());
        Runtime.Run(4, 0.05);
        Assert.True(flight.IsCompletedSuccessfully);
        Assert.Equal("2", Known());
    }

    /// <summary>An impatient player sends the camera to the same place twice.</summary>
    [Fact]
    public void What_stands_around_a_flights_goal_stays_where_the_server_was_asked_for_it_before()
    {
        Look(Here);
        Camera.FlyTo(new CameraView(Beyond, 400), 1).Forget();
        Objects.SC_LOAD_NEIGHBORS([Records.Gather(1, Beyond + new Vector2(0, 110))]);
        Runtime.Run(0.2, 0.05);
        var flight = Camera.FlyTo(new CameraView(Beyond, 400), 1);
        Runtime.Run(4, 0.05);
        Assert.True(flight.IsCompletedSuccessfully);
        Assert.Equal("1", Known());
    }

    [Theory]
    [InlineData("once")]
    [InlineData("twice")]
    [InlineData("after it left")]
    public void A_change_right_behind_a_spawn_is_not_lost(string told)
    {
        Look(Here);
        if (told != "once")
            Objects.SC_LOAD_NEIGHBORS([Records.UserTroop(1, Here)]);
        if (told == "after it left")
        {
            Known();
            Objects.SC_DESPAWN_FIELD_OBJECT([1]);
        }
        var moved = Here + new Vector2(5, 0);
        Objects.SC_SPAWN_FIELD_OBJECT([Records.UserTroop(1, Here)], isMainChunk: false);
        var change = new UpdateTroopMoveData
        {
            objectId = 1,
            moveData = Records.Stop(moved),
            position = moved,
        };
        Objects.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(new() { updatedOptimized = [change] });
        Assert.Equal("1", Known());
        Runtime.Run(3, step: 0.05);
        Assert.Equal(moved, Objects.GetTroop(1)!.GetWorldPosition());
    }

    [Fact]
    public void An_object_that_is_told_anew_takes_the_place_of_the_old()
    {
        Objects.CreateFieldObject(Records.Gather(1, Here), isFieldSpawnInView: false);
        var changed = Objects.CreateFieldObject(Records.Gather(1, Beyond), isFieldSpawnInView: false);
        Runtime.Step(10);
        Assert.Same(changed, Objects.GetFieldObject(1));
        Assert.Equal(Beyond, changed!.Position);
        Assert.Equal("1", Known());
    }
}
