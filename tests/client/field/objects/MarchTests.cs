/*
 * Plays whole marches against the simulated realm: an attack on a monster, a visit between
 * neighbours, and gathering. After Enter, a test lets Find move the camera until a suitable object
 * is known, then drops an order on it. The order reaches Field.Organize, which the test has
 * pointed at Send, and Send asks the server for a troop. From there RunUntil lets time pass until
 * the expected state appears or its limit is reached.
 */
using System.Numerics;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

public class MarchTests : MapTest
{
    // Sends a troop with at most this number of each kind of soldiers, in place of the window in which the player would choose them.
    private async Task Send(MarchPlan plan, long most)
    {
        var army = Realm.Players.Single().Part<Army>();
        // Empty groups are left out, and the others are capped: of 50 soldiers, a limit of 130
        // sends 50 and a limit of 1 sends one.
        var soldiers = army
            .Soldiers.Where(group => group.Value > 0)
            .Select(group => new SoldierData { templateId = group.Key.TemplateId, amount = Math.Min(most, group.Value) })
            .ToList();
        var reply = await FieldObjectPathUtil.RequestTroopMake(
            army.Commanders.Keys.First(),
            0,
            soldiers,
            plan.TargetPosition,
            plan.Target?.GetObjectId() ?? 0,
            returnOnNPCBattleEnd: true,
            null
        );
        // The reply comes first in the story, as "Success"; without a reply, an empty text is
        // noted.
        Events.Add($"{reply?.result}");
    }

    private T Find<T>(Predicate<T> isWanted)
        where T : FieldObjectCommon
    {
        // Searches what the client knows before each move of the camera, which goes in four
        // directions, 150 units further with each ring. The result is the nearest to the player's
        // city among the objects known at that moment, not on the whole map. The camera stays
        // where the search ended.
        for (var ring = 1; ring < 8; ring++)
        {
            foreach (var way in (Vector2[])[Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY])
            {
                if (
                    Objects
                        .FieldObjects.OfType<T>()
                        .Where(one => isWanted(one))
                        .MinBy(one => Vector2.Distance(one.Position, Me.CityPosition)) is
                    { } found
                )
                    return found;
                Look(Me.CityPosition + way * ring * 150);
            }
        }
        throw new InvalidOperationException($"There is no {typeof(T).Name}");
    }

    /// <summary>
    /// With up to 130 soldiers of each kind the troop wins and walks home; with one of each it is
    /// defeated.
    /// </summary>
    [Theory]
    [InlineData(130, "Success Moving Attacking monster Lose Holding ReturningHome")]
    [InlineData(1, "Success Moving Attacking Defeating monster Win")]
    public void A_troop_is_sent_out_fights_a_monster_and_comes_home(long most, string story)
    {
        Enter();
        Field.Organize = plan => Send(plan, most);
        var monster = Find<FieldObjectNpcTroop>(one => one.NpcLevel == 1);
        Look(monster.Position);
        // Looked up again by its id, because moving the camera may have put another object in its
        // place.
        monster = Objects.GetNPC(monster.ObjectId)!;
        monster.OnBattleEnded.Listen(end => Events.Add($"monster {end.Result}"));

        // Must be registered before the order is given, or the first state, Moving, would be
        // missing from the story.
        TroopManager.Instance.OnMyTroopSpawned.AddListener(troop => troop.OnTroopStateChanged.Listen(state => Events.Add($"{state.New}")));
        Assert.True(monster.OnDropInner([]));
        Assert.True(Runtime.RunUntil(() => TroopManager.Instance.GetPlayerTroops(false).Any(), 5));
        var troop = TroopManager.Instance.GetPlayerTroops(false).Single();
        Assert.True(troop.IsMine());
        Assert.Same(monster, ((FieldObjectUserTroop)troop).UserTroopTarget);
        // Being marched at does not make the monster an enemy; only the fight below does.
        Assert.Equal(ERelationship.Opponent, monster.GetRelationship());

        Assert.True(Runtime.RunUntil(() => troop.IsInBattle, 300));
        Assert.Equal(ERelationship.Enemy, monster.GetRelationship());
        Assert.True(Runtime.RunUntil(() => !troop.IsAlive, 300));
        // The monster survives just in the case in which the troop was sent to lose.
        Assert.Equal(most == 1, monster.IsAlive);
        Assert.Empty(TroopManager.Instance.GetPlayerTroops(true));
        Assert.Equal(story, Happened());
        Assert.Equal(["FieldNotice_TroopsReturnCity"], Field.Toasts);
        // Troops that have gone must also have been taken off the display.
        Assert.Empty(Field.Shown.Where(one => one is FieldObjectUserTroop { IsAlive: false }));
    }

    [Fact]
    public void Neighbours_visit_one_another_and_go_home()
    {
        Enter();
        // More than five seconds must remain, so that the arrival itself can be watched.
        var troop = Find<FieldObjectUserTroop>(one =>
            Objects.GetCity(one.MoveTargetObjectId) is not null && one.GetEstimatedArrivalTime() > TimeSpan.FromSeconds(5)
        );
        // The id is kept because the object may later serve another troop; the last check takes a
        // changed id as a sign that this one is gone.
        var (id, host) = (troop.ObjectId, Objects.GetCity(troop.MoveTargetObjectId)!);
        var arrival = troop.GetEstimatedArrivalTime().TotalSeconds;
        Assert.True(Runtime.RunUntil(() => troop.IsStay, arrival + 3));
        Assert.Equal(host.ObjectId, troop.StayingInfo.StayAt);
        // The guest stands at the edge of the city, where the two radii touch.
        Assert.Equal(host.ServerRadius + troop.ServerRadius, Vector2.Distance(host.Position, troop.GetWorldPosition()), 0.1f);
        Assert.True(Runtime.RunUntil(() => !troop.IsStay && troop.MoveTargetObjectId != host.ObjectId, 60));
        // The troop is removed when it reaches its own city, wherever the camera looks.
        Assert.True(Runtime.RunUntil(() => !troop.IsAlive || troop.ObjectId != id, 200));
    }

    [Fact]
    public void A_place_belongs_to_the_troop_that_gathers_there()
    {
        Enter();
        Field.Organize = plan => Send(plan, 5);
        var place = Find<FieldObjectGatherable>(one => one.GatherObjectType == EGatherObjectType.Plantation);
        Look(place.Position);
        place = Objects.GetGatherable(place.ObjectId)!;
        // The stock before the gathering, for the balance at the end.
        var amount = place.TotalAmount;
        Assert.Equal(ERelationship.None, place.GetRelationship());
        place.OnDropInner([]);
        Assert.True(Runtime.RunUntil(() => place.IsMine(), 300));
        var troop = TroopManager.Instance.GetPlayerTroops(false).Single();
        Runtime.Step(10);
        Assert.Equal(TroopState.Gathering, troop.CurrentTroopState);
        // While it gathers, the troop counts as being inside the place and is not drawn.
        Assert.DoesNotContain(troop, Field.Shown);
        Assert.Equal(troop.ObjectId, TroopManager.Instance.FindMyTroopStayAt(place.ObjectId));

        // A troop that is called home brings what it has gathered. Right after its arrival, the call is ignored.
        troop.RequestMoveToHome();
        Runtime.Run(2);
        Assert.Equal(TroopState.Gathering, troop.CurrentTroopState);
        troop.RequestMoveToHome();
        Runtime.Run(2);
        Assert.Equal(TroopState.ReturningHome, troop.CurrentTroopState);
        Assert.True(place.IsNone());
        // Nothing may get lost or appear from nowhere: what the place lacks must be on the troop.
        Assert.Equal(amount, place.TotalAmount + ((FieldObjectUserTroop)troop).GetLoadedCurrency(ECurrencyType.Food));
        Assert.InRange(amount - place.TotalAmount, 20, 100);
        Assert.Contains(troop, Field.Shown);
    }
}
