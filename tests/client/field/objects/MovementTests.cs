/*
 * Checks where a troop is seen while it marches, and how server messages change that. Most tests
 * create troop 1 with Troop and send it changes through Tell, which enters the object manager like
 * a real message. The last test follows neighbours' troops in the simulated realm instead. Time
 * passes only through the runtime, so expected places follow from speed and seconds.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class MovementTests : MapTest
{
    /// <summary>
    /// The path is 20 units to the right and then 15 up, so a speed of 10 takes 2 and 1.5 seconds.
    /// </summary>
    private static readonly Vector2 Start = new(100, 100);
    private static readonly Vector2 Corner = new(120, 100);
    private static readonly Vector2 End = new(120, 115);

    private FieldObjectUserTroop Troop(FieldObjectMoveData move)
    {
        // The camera has to be there first, because the troop is created as one that appears in
        // view.
        Look(Start);
        return (FieldObjectUserTroop)Objects.CreateFieldObject(Records.UserTroop(1, Start, move), isFieldSpawnInView: true)!;
    }

    private static void Tell(FieldObjectUpdateData change)
    {
        // The same id that Troop gives to its record; otherwise the change would not reach the
        // troop.
        change.objectId = 1;
        Objects.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(new() { updatedOptimized = [change] });
    }

    [Fact]
    public void Absurd_records_of_a_troop_do_no_harm()
    {
        var troop = Troop(Records.Move(10, Start, Corner, End));
        SoldierData Absurd(int kind) => new() { templateId = kind, amount = long.MaxValue };
        // Two such amounts added as plain long numbers would wrap round to -2, so the sums below
        // must be guarded to stay positive.
        Tell(new UpdateTroopSoldierData { soldierData = [Absurd(11), Absurd(21)] });
        Assert.True(troop.TotalSoldierCount > 0);
        Assert.True(troop.MaxLoadage > 0);
        // Neither place gives a time that a TimeSpan can hold, so the answer is the default
        // instead of an exception.
        Assert.Equal(default, FieldObjectTimeUtil.GetEstimatedArrivalTime(Start, new Vector2(float.NaN), 1));
        Assert.Equal(default, FieldObjectTimeUtil.GetEstimatedArrivalTime(Start, new Vector2(float.MaxValue), 1));
    }

    [Fact]
    public void A_troop_follows_its_path_and_waits_at_the_end()
    {
        var troop = Troop(Records.Move(10, Start, Corner, End));
        // The legs take 2 and 1.5 seconds, but the half second is not counted.
        Assert.Equal(TimeSpan.FromSeconds(2 + 1), troop.GetEstimatedArrivalTime());
        var places = new List<Vector2>();
        troop.OnPositionChanged.Listen(places.Add);
        Runtime.Run(1, step: 0.05);
        Assert.Equal(new Vector2(110, 100), troop.GetWorldPosition(), Near);
        Assert.Equal(Vector2.UnitX, troop.GetCurrentDirection());
        // After 2.5 seconds the troop has covered 25 units and is five past the corner, so it must
        // face upwards.
        Runtime.Run(1.5, step: 0.05);
        Assert.Equal(Vector2.UnitY, troop.GetCurrentDirection(), Near);
        // Far more time than the path needs: the troop must stop exactly at the end and not run
        // past it.
        Runtime.Run(5, step: 0.05);
        Assert.Equal(End, troop.GetWorldPosition());
        Assert.Equal(EMoveState.StopNormal, troop.GetCurrentMoveStateForTrooper());
        // At speed 10, a step of 0.05 seconds covers 0.5 units; the rest is for rounding.
        Assert.All(places.Zip(places.Skip(1)), step => Assert.InRange(Vector2.Distance(step.First, step.Second), 0, 0.51f));
        // Having arrived is not enough: the state stays Moving until the server tells of the stop.
        Assert.Equal(TroopState.Moving, troop.CurrentTroopState);
        Tell(new UpdateTroopMoveData { moveData = Records.Stop(End), position = End });
        Runtime.Step();
        Assert.Equal(TroopState.Holding, troop.CurrentTroopState);
    }

    /// <summary>A newer server may tell of states that this client does not know.</summary>
    [Fact]
    public void A_troop_in_an_unknown_state_rests()
    {
        // The listener comes before the troop, so errors while it is created count as well.
        var errors = new List<string>();
        Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Error)
                errors.Add(line.Text);
        });
        var troop = Troop(Records.Move(10, Start, Corner));
        Tell(
            new UpdateTroopMoveData
            {
                moveData = new()
                {
                    state = (EMoveState)77,
                    path = [Start, End],
                    pathIndex = 1,
                    speed = 1,
                },
                position = Start,
            }
        );
        // The battle state is unknown too, and neither message may log an error.
        Tell(new UpdateTroopBattleData { battleData = new() { state = (EBattleState)77 } });
        Runtime.Run(1);
        Assert.Equal(TroopState.Holding, troop.CurrentTroopState);
        Assert.Equal([], errors);
    }

    /// <summary>While the program stood still, the troop marched on.</summary>
    [Fact]
    public void A_pause_is_made_up_for()
    {
        var troop = Troop(Records.Move(1, Start, Corner, End));
        Runtime.Step(10);
        // Ten frames and 25 steps of a whole second make about 25.2 seconds. At speed 1 that is 20
        // units to the corner and 5.2 beyond.
        Runtime.Run(25, step: 1);
        Assert.Equal(new Vector2(120, 105.2f), troop.GetWorldPosition(), (a, b) => Vector2.Distance(a, b) < 1.5f);
    }

    [Fact]
    public void The_servers_place_counts_but_for_figures_in_formation()
    {
        var troop = Troop(Records.Move(10, Start, Corner));
        Tell(
            new UpdateTroopMoveData
            {
                moveData = new()
                {
                    state = EMoveState.MoveFormation,
                    path = [Start, End],
                    pathIndex = 1,
                    speed = 1,
                },
                position = Corner,
            }
        );
        // The place given by the server counts at once, although it does not lie on the path from
        // Start to End.
        Assert.Equal(Corner, troop.GetWorldPosition());
        Tell(new UpdateTroopMoveData { moveData = Records.Stop(Start), position = Start });
        // The troop was in formation when this message came, so it is still seen at the corner,
        // while its Position already follows the server.
        Assert.Equal(Corner, troop.GetWorldPosition());
        Assert.Equal(Start, troop.Position);
    }

    /// <summary>Follows neighbours' troops, whose positions must not jump when a message changes their march.</summary>
    [Fact]
    public void Troops_on_the_map_never_jump()
    {
        Enter();
        var messages = 0;
        for (var ring = 1; messages < 2 && ring < 20; ring++)
        {
            // Scans a grid five places wide, 200 units apart, around the player's city: 1 looks at
            // (-200, -400), 12 at the city itself, 19 at (400, 200).
            Look(Me.CityPosition + new Vector2(ring % 5 - 2, ring / 5 - 2) * 200);
            if (Objects.FieldObjects.OfType<FieldObjectUserTroop>().FirstOrDefault(IsOnALongWay) is { } troop)
                messages += Follow(troop);
        }
        // Without this, the test would also pass if no troop had been found to follow.
        Assert.True(messages >= 2, $"{messages} messages");

        static bool IsOnALongWay(FieldObjectUserTroop troop) =>
            troop.CurrentTroopState == TroopState.Moving && troop.GetEstimatedArrivalTime() > TimeSpan.FromSeconds(3);
    }

    // Follows a troop with the camera until its march has changed twice or the troop is gone. Returns the number of changes.
    private int Follow(FieldObjectUserTroop troop)
    {
        Look(troop.GetWorldPosition());
        var (place, frames, messages) = (troop.GetWorldPosition(), 0, 0);
        troop.OnMoveDataChanged.Listen(() => messages++);
        // The limit of 20,000 frames, about 333 seconds, ends the loop for a troop whose march
        // does not change.
        while (troop.IsAlive && messages < 2 && frames++ < 20_000)
        {
            Runtime.Step();
            var next = troop.GetWorldPosition();
            // Keeps the troop in sight, where it moves in each frame.
            Camera.SetViewPointOnField(next);
            // A troop that comes out of a gather point was out of sight, where troops move only every sixth frame.
            Assert.True(
                Vector2.Distance(place, next) <= 6 * troop.GetSpeed() / 60 + 0.01f,
                $"{place} {next} after {frames} frames, {messages} messages"
            );
            place = next;
        }
        return messages;
    }

    /// <summary>
    /// Slightly more than the 0.5 units that a troop at speed 10 covers in a step of 0.05 seconds,
    /// so being one step early or late is accepted.
    /// </summary>
    private static bool Near(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 0.6f;
}
