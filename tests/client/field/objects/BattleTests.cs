/*
 * Checks how objects on the map take part in fights: the events they raise, whom they count as
 * attackers, and whether they are the player's enemies. The constructor puts one monster on the
 * map and writes its battle events into Events. The tests feed it server records by calling its
 * handlers directly, then compare Happened, which returns the events since the last call as one
 * line. Those lines fix the number and the order of the events as well.
 */
using System.Numerics;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class BattleTests : MapTest
{
    private static readonly Vector2 Here = new(1000, 1000);
    private readonly FieldObjectCommon _monster;

    public BattleTests()
    {
        Look(Here);
        // The listeners are attached after the monster is created, so its creation leaves nothing
        // in Events.
        _monster = Put(Records.Monster(1, Here));
        _monster.OnBattleStarted.Listen(_ => Events.Add("started"));
        _monster.OnBattleEnded.Listen(end => Events.Add($"{end.Result}"));
        _monster.OnBattleChanged.Listen(_ => Events.Add("changed"));
        _monster.OnBattleTargetChanged.Listen(change => Events.Add($"at {change.New}"));
        _monster.OnRagePointMax.Listen(_ => Events.Add("furious"));
    }

    private static FieldObjectCommon Put(FieldObjectData record) => Objects.CreateFieldObject(record, isFieldSpawnInView: false)!;

    /// <summary>
    /// The limit of 100 soldiers stays fixed, so a test chooses only the target, the soldiers left
    /// and the state.
    /// </summary>
    private static FieldObjectBattleData Battle(long target, long soldiers, EBattleState state = EBattleState.Battle) =>
        new()
        {
            targetObjectId = target,
            state = state,
            maxSoldierAmount = 100,
            curSoldierAmount = soldiers,
        };

    /// <summary>
    /// The soldiers left in the closing record decide the result: one is enough to win, none means
    /// defeat.
    /// </summary>
    [Theory]
    [InlineData(1, "Win")]
    [InlineData(0, "Lose")]
    public void A_fight_goes_as_the_server_tells(long left, string result)
    {
        _monster.UpdateBattleData(Battle(7, 100));
        Assert.Equal("started started changed at 7", Happened());
        // The same record again must raise nothing, since nothing in it has changed.
        _monster.UpdateBattleData(Battle(7, 100));
        Assert.Equal("", Happened());
        _monster.OnSC_TROOP_DAMAGE(
            new DamageData
            {
                attackerIdList = [new(8), new(7)],
                damage = 5,
                ragePoint = 1000,
            }
        );
        Assert.Equal("furious", Happened());
        // The message names 8 before 7, yet the attackers are expected as 7, 8, with the earlier
        // target 7 listed once.
        Assert.Equal([7, 8], _monster.Attackers);
        _monster.UpdateBattleData(Battle(0, left, EBattleState.Idle));
        Assert.Equal($"{result} changed at 0", Happened());
        Assert.Empty(_monster.Attackers);
    }

    [Fact]
    public void A_fight_of_which_nobody_tells_any_more_is_a_draw()
    {
        _monster.OnSC_TROOP_SKILL_DAMAGE(new SkillDamageData());
        Runtime.Run(4);
        // Starts the waiting time anew. Eight seconds after the first message the fight still goes
        // on, and it ends within seven seconds of silence after this one.
        _monster.OnSC_TROOP_SKILL_DAMAGE(new SkillDamageData());
        Runtime.Run(4);
        Assert.Equal("started", Happened());
        Runtime.Run(3);
        Assert.Equal("Draw", Happened());
        Assert.False(_monster.IsInBattle);
    }

    [Fact]
    public void The_next_object_knows_nothing_of_the_last_ones_fights()
    {
        _monster.UpdateBattleData(Battle(7, 50));
        _monster.UpdateTargetOnMeData([new TargetOnMeData { objectId = 7, path = [] }]);
        _monster.OnSC_FIELD_OBJECT_BATTLE_LOSE();
        Objects.DestroyFieldObject(1, EDestroyReason.DeleteLatest);
        // Throws away the events of the first life, so that the later check sees only those of the
        // second.
        Happened();
        var next = Put(Records.Monster(2, Here));
        // The monster's object is used again for the next record. Without that, the checks below
        // would prove nothing about leftovers.
        Assert.Same(_monster, next);
        // Longer than the silence that ends a fight, so a waiting time left over from the old one
        // would show up as a draw.
        Runtime.Run(10);
        Assert.Equal("", Happened());
        Assert.False(next.IsInBattle || next.IsDefeated || next.Attackers.Any() || next.TroopsComeToMe.Any());
    }

    [Fact]
    public void Who_marches_at_us_or_fights_us_is_an_enemy()
    {
        Me.UpdateCharacterData(
            new()
            {
                characterId = 50,
                cityObjectId = 51,
                characterName = "",
            }
        );
        Put(Records.City(51, Here));
        Put(Records.City(60, Here));
        // The troop's record holds this very object, so the test redirects the march by changing
        // its target, without a message. City 51 is the player's, 60 somebody else's.
        var move = Records.Move(1, Here, Vector2.Zero);
        var stranger = Put(Records.UserTroop(2, Here, move));
        Assert.Equal(ERelationship.Opponent, stranger.GetRelationship());
        move.targetObjectId = 51;
        Assert.Equal(ERelationship.Enemy, stranger.GetRelationship());
        // A scout on its way to the player's city is an enemy too, although scouts never fight.
        Assert.Equal(
            ERelationship.Enemy,
            Put(
                    new ScoutObjectData
                    {
                        objectId = 3,
                        type = EFieldObjectType.Scout,
                        battleData = new(),
                        moveData = move,
                    }
                )
                .GetRelationship()
        );
        // A troop on its way to somebody else is no enemy, even if it has fought the player before.
        move.targetObjectId = 60;
        stranger.UpdateBattleData(Battle(51, 100));
        Assert.Equal(ERelationship.Opponent, stranger.GetRelationship());

        Assert.Equal(ERelationship.Opponent, _monster.GetRelationship());
        // The same battle record that left the marching stranger an opponent makes the monster an
        // enemy.
        _monster.UpdateBattleData(Battle(51, 100));
        Assert.Equal(ERelationship.Enemy, _monster.GetRelationship());
    }

    /// <summary>A troop takes its side from its gather point, and a gather point takes its side from its troop.</summary>
    [Fact]
    public void A_gatherer_and_its_place_do_not_ask_each_other_for_ever()
    {
        // Troop 2 targets place 3, and place 3 names troop 2 as its gatherer, so each side's
        // answer leads to the other. A missing end to that chain would overflow the stack.
        var move = Records.Stop(Here);
        move.targetObjectId = 3;
        var troop = Put(Records.UserTroop(2, Here, move));
        var place = Put(Records.Gather(3, Here, troop: 2));
        Assert.Equal(ERelationship.Opponent, troop.GetRelationship());
        Assert.Equal(ERelationship.Opponent, place.GetRelationship());
        // Without regard to the troop staying there, the place has no side of its own.
        Assert.Equal(ERelationship.None, place.GetRelationship(withStay: false));
    }
}
