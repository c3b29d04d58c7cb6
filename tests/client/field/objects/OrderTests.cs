/*
 * Gives march orders by dropping cities and troops or by calling MarchToTarget, and checks whether
 * a march plan or a refusing toast comes out. The constructor enters the map and hooks
 * Field.Organize, so a plan that gets through lands in _plans. Told then steps the runtime, joins
 * toasts and plans into one string and empties both lists, so that each check covers only what
 * happened since the one before. Put makes targets from records, and Raise changes a temple level
 * through the handler of update messages.
 */
using System.Numerics;
using ClientNetwork;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests orders to march, and the reasons for which they are refused.</summary>
public class OrderTests : MapTest
{
    private readonly List<MarchPlan> _plans = [];

    public OrderTests()
    {
        Enter();
        Runtime.Step(20);
        Field.Organize = plan =>
        {
            _plans.Add(plan);
            return Task.CompletedTask;
        };
    }

    private static FieldObjectCity Home => Me.MyCityData!;

    /// <summary>
    /// A record whose type yields another class than T fails at this cast. Putting a record with an
    /// id that is already on the map replaces the older object.
    /// </summary>
    private static T Put<T>(FieldObjectData record)
        where T : FieldObjectCommon => (T)Objects.CreateFieldObject(record, isFieldSpawnInView: false)!;

    /// <summary>
    /// Name, image and civilisation type are copied from the city itself, so that the level is what
    /// the update changes.
    /// </summary>
    private static void Raise(FieldObjectCity city, int level) =>
        Objects.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(
            new()
            {
                updatedOptimized =
                [
                    new UpdateCityData
                    {
                        objectId = city.ObjectId,
                        characterName = city.Nickname,
                        characterImage = city.CharacterImage,
                        allianceInitial = "",
                        templeLevel = level,
                        civilType = city.CivilType,
                    },
                ],
            }
        );

    /// <summary>
    /// Steps first, because an order gives its plan or toast only after the path search has been
    /// worked off. Toasts stand before plans, and a plan without a target object is written with id
    /// 0, as in "Action:0".
    /// </summary>
    private string Told()
    {
        Runtime.Step(10);
        var text = string.Join(" ", Field.Toasts.Concat(_plans.Select(plan => $"{plan.TargetType}:{plan.Target?.GetObjectId() ?? 0}")));
        Field.Toasts.Clear();
        _plans.Clear();
        return text;
    }

    [Fact]
    public void The_own_city_dropped_somewhere_begins_a_march_there()
    {
        Home.OnDropTo(Home.Position + new Vector2(50, 0));
        // While the server looks for the path, a second order does nothing.
        Home.OnDropTo(Home.Position + new Vector2(70, 0));
        Runtime.Step(10);
        var path = Assert.Single(_plans).Path;
        // The path starts at the edge of the city's interaction size, not at its centre. It ends
        // 50 away, so it belongs to the first order and not to the one for 70.
        Assert.Equal(
            [Home.Position + new Vector2(Home.GetSizeNode(EFieldObjectSizeType.Interaction)!.Size, 0), Home.Position + new Vector2(50, 0)],
            path
        );
        Assert.Equal("Action:0", Told());
        // OnDrop is called on the target and takes what was dropped on it, the other way round
        // from OnDropTo.
        Put<FieldObjectGatherable>(Records.Gather(3, Home.Position)).OnDrop([Home]);
        Assert.Equal("Action:3", Told());
    }

    /// <summary>When no path leads to one target, the next march still gets its own.</summary>
    [Fact]
    public void A_way_that_is_barred_bars_no_other()
    {
        var closed = 0;
        Home.MarchToTarget(Vector2.Zero, null, ETargetType.Action, closeEvent: () => closed++);
        var failure = new SC_FAILED_CALC_PATH();
        // No step has run since the order, so the failure arrives while the march still waits for
        // its path. It goes both to the handler registered for its type number and to
        // Network.OnReceive.
        NetworkRun.Current.Handlers[failure.GetTypeNum()]!(failure);
        Network.OnReceive(failure);
        Assert.Equal("FailedActionNoPass", Told());
        Assert.Equal(1, closed);
        // A plan comes out only if the failure has ended the earlier wait; otherwise this order
        // would be ignored like a second one during a search.
        Home.MarchToTarget(Home.Position, null, ETargetType.Action);
        Assert.Equal("Action:0", Told());
    }

    [Fact]
    public void Attacks_on_cities_are_refused_with_a_reason()
    {
        var record = Records.City(3, Home.Position);
        record.usingPeaceShield = true;
        Put<FieldObjectCity>(record).OnDrop([Home]);
        // The own city's level is too low as well at this point, yet only the shield is named: the
        // shield is checked first and one reason is enough.
        Assert.Equal("ServerError_FailedTargetUsedPeaceShield", Told());
        record.usingPeaceShield = false;
        // The changed record is put again under id 3, so the city is built anew without its
        // shield.
        Put<FieldObjectCity>(record).OnDrop([Home]);
        Assert.Equal("FailedAttackNotCityLevel", Told());
        Raise(Home, 8);
        Put<FieldObjectCity>(record).OnDrop([Home]);
        Assert.Equal("Action:3", Told());
    }

    [Fact]
    public void An_attack_on_a_troop_stays_an_act_of_war_when_that_marches_out_of_the_loaded_map()
    {
        var foe = Put<FieldObjectUserTroop>(Records.UserTroop(3, Home.Position));
        // The plan is made while the troop is still known. Once the troop is destroyed, the plan
        // must report the lost target and still remember that it was aimed at a player.
        var plan = new MarchPlan(foe.Position, foe, ETargetType.Action, null, []);
        Objects.DestroyFieldObject(3, EDestroyReason.OutOfViewSync);
        Assert.Equal((true, true), (plan.HasLostTarget, plan.IsActOfWar));
    }

    [Fact]
    public void What_is_known_only_in_short_is_an_act_of_war_if_somebody_owns_it()
    {
        (FieldObjectSummaryData Record, bool IsOwned)[] targets =
        [
            (new CitySummaryData { characterName = "", allianceInitial = "" }, true),
            (new AllianceBuildingSummaryData { allianceId = 7, allianceInitial = "" }, true),
            (new CrackSummaryData { allianceId = 7, allianceInitial = "" }, true),
            (new CrackSummaryData { allianceInitial = "" }, false),
            (new MonsterNestSummaryData(), false),
            (new GatherObjectSummaryData { gatherData = new() }, false),
        ];
        // Ownership is judged by the kind of record or by its alliance id, not by names: a city
        // with an empty name counts as owned, while a crack does so only with an alliance id such
        // as 7.
        foreach (var (record, isOwned) in targets)
            Assert.Equal(isOwned, FieldObjectSummaryBase.Convert(record)!.IsWarFrenzyBuffRequired());
    }

    [Fact]
    public void Who_wants_to_gather_attacks_nobody_who_has_come_first()
    {
        var wood = Put<FieldObjectGatherable>(Records.Gather(3, Home.Position));
        var plan = new MarchPlan(wood.Position, wood, ETargetType.Action, null, []);
        Put<FieldObjectUserTroop>(Records.UserTroop(4, Home.Position));
        // The plan was made while the deposit was free. This update puts troop 4 on the same
        // object that the plan targets, so the refusal shows that the check is made when the march
        // is ordered.
        wood.Update(new UpdateGatherObjectData { objectId = 3, troopObjectId = 4 });
        Home.MarchToTarget(plan);
        Assert.Equal("Fail_AllianceAttack", Told());
    }

    [Fact]
    public void A_beaten_troop_takes_no_orders()
    {
        var troop = Put<FieldObjectUserTroop>(Records.UserTroop(3, Home.Position));
        troop.OnSC_FIELD_OBJECT_BATTLE_LOSE();
        troop.OnDropTo(Home.Position);
        Put<FieldObjectNpcTroop>(Records.Monster(4, Home.Position)).OnDrop([troop]);
        // Two toasts and no plan: one for the march to open ground, one for the drop on a monster.
        Assert.Equal("FailedOrderInDefeatUnit FailedOrderInDefeatUnit", Told());
    }

    [Fact]
    public void What_is_dropped_on_a_nest_calls_a_rally_as_its_panel_does()
    {
        var nest = Put<FieldObjectMonsterNest>(
            new MonsterNestData
            {
                objectId = 3,
                type = EFieldObjectType.MonsterNest,
                position = Home.Position,
                battleData = new(),
                templateId = 1,
                levelTemplateId = 1,
            }
        );
        nest.OnDrop([Home]);
        nest.OnDrop([Put<FieldObjectUserTroop>(Records.UserTroop(4, Home.Position))]);
        // City and troop are refused alike, each with one toast, and neither drop leaves a plan
        // behind.
        Assert.Equal("FailedNotAllianceJoin FailedNotAllianceJoin", Told());
    }

    /// <summary>When the temple gets a new level, the city on the map gets it, too.</summary>
    [Fact]
    public void The_own_city_hears_of_its_changes()
    {
        // The event hands over the old value, and the listener reads the new one from the city, so
        // the property must be set before the event is raised.
        Home.OnTempleLevelChanged.Listen(old => Events.Add($"{old} to {Home.TempleLevel}"));
        Home.OnAgeChanged.Listen(old => Events.Add($"{old} to {Home.Age}"));
        Raise(Home, 8);
        // Repeating the same level must raise neither event, which is why each change is expected
        // once.
        Raise(Home, 8);
        Assert.Equal("1 to 8 AGE1 to AGE3", Happened());
    }
}
