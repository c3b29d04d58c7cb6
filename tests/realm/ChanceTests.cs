/*
 * Plays random orders of two clients against one realm and compares a written count of soldiers
 * and stone after each turn with the count from the start. `Act` chooses orders inside the realm
 * and sends them through the client, then the clock moves on by a random time and `Count` reads
 * the books. `Open` and `Close` replace `_realm` and `_clients` together, while the folder, the
 * clock and the random numbers last for the whole test.
 */
using System.Numerics;
using NetworkMessage;
using OBase.Network;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests that no soldiers or goods are lost while two players give random orders, now as allies and now as enemies. The realm is closed and
/// started again now and then.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class ChanceTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("chance").FullName;
    private readonly SteppedClock _clock = new();
    private readonly RealmFaults _faults = new();
    /// <summary>
    /// The fixed seed gives the same row of random numbers in each run, which helps to repeat a
    /// failure.
    /// </summary>
    private readonly Random _chance = new(1);
    private RealmHost _realm;
    private Client[] _clients;

    public ChanceTests() => (_realm, _clients) = Open();

    public void Dispose()
    {
        // The realm keeps its file in the folder, so it must be closed before the folder is
        // deleted. Faults come last, so that those from closing count too.
        Close();
        Directory.Delete(_folder, recursive: true);
        _faults.ThrowIfAny();
    }

    private MapFeature Map => _realm.Feature<MapFeature>();

    [Fact]
    public void Soldiers_and_goods_add_up_after_two_thousand_acts()
    {
        // 200 turns, with 2 players and 5 orders each, make the 2000 acts of the test's name.
        // Whoever changes `Acts` or `Turns` changes that product.
        const int Turns = 200;
        const int Pause = 60;
        foreach (var player in _realm.Players)
        {
            player.Part<Wallet>().Currencies[ECurrencyType.Stone] = 1_000_000_000;
            player.Part<Buffs>().Active.Clear();
            // Each player has only two kinds of soldiers, so that whoever sends out many leaves the city open to attacks.
            foreach (var (place, kind) in player.Part<Army>().Soldiers.Keys.Index())
                player.Part<Army>().Soldiers[kind] = place < 2 ? 10_000 : 0;
        }
        var before = Count();
        for (var turn = 1; turn <= Turns; turn++)
        {
            // Falls on turns 50, 100, 150 and 200. The new realm reads the same `KeepFile`, so the
            // comparison below also covers what was saved and loaded, with troops that may still
            // be out.
            if (turn % 50 == 0)
            {
                Close();
                (_realm, _clients) = Open();
            }
            Act(0);
            Act(1);
            // `Next` leaves out its upper bound, so a turn lasts 0 to 59 seconds.
            _clock.Advance(TimeSpan.FromSeconds(_chance.Next(Pause)));
            Assert.Equal(before, Count());
        }
    }

    private (RealmHost, Client[]) Open()
    {
        var options = new RealmOptions
        {
            Meter = new TrafficMeter(),
            Clock = _clock,
            Log = _ => { },
            Failed = _faults.Add,
            KeepFile = Path.Combine(_folder, "realm.db"),
            Grown = true,
        };
        var realm = new RealmHost(options);
        return (realm, [Client.Login(realm, 7), Client.Login(realm, 8)]);
    }

    private void Close()
    {
        // The clients hang up before their realm goes.
        Array.ForEach(_clients, static client => client.Dispose());
        _realm.Dispose();
    }

    private void Act(int who)
    {
        const int Acts = 5;
        List<INetworkSerializable> orders = [];
        // All five orders are chosen from one state of the realm before the first is sent. Later
        // ones may thus be stale, such as a move for a troop that an earlier one has called home,
        // and the totals must hold even then.
        _realm.Do(() =>
        {
            var player = _realm.Players.ElementAt(who);
            // Filled up at each act, so that orders do not come to an end for want of action
            // points.
            player.Part<Wallet>().Points[EPointType.ActionPoint].amount = 100;
            orders.AddRange(Enumerable.Range(0, Acts).Select(_ => Choose(player)));
            // One act in twenty changes sides, after the orders are chosen but before they are
            // sent, so a target picked as an enemy may be an ally on arrival.
            if (_chance.Next(20) == 0)
                ChangeSides(player);
        });
        orders.ForEach(_clients[who].Send);
        _clients[who].Command("RefreshAllianceList");
    }

    private INetworkSerializable Choose(Player player)
    {
        var home = Map.CityOf(player);
        // With no troop out, the id is 0, and orders for a troop then name none.
        var (commanderId, troopId) = (Pick(player.Part<Army>().Commanders.Keys), Pick(Map.Marches.OwnedBy(player))?.Troop.objectId ?? 0);
        var kind = Pick(player.Part<Army>().Soldiers.Where(static one => one.Value > 0));
        // The upper bound is left out, hence the + 1: of 10,000 soldiers, 0 to 10,000 are asked
        // for. The kind may also be one of wounded, so the realm can be asked for more than are
        // fit.
        List<SoldierData> soldiers = [new() { templateId = kind.Key.TemplateId, amount = _chance.NextInt64(kind.Value + 1) }];
        // Picks a type of goal first and then one of its four nearest to home, so that a type with
        // many objects does not crowd out the rare ones.
        var goals = Pick(Map.Objects.Where(IsGoal).GroupBy(static one => one.type))!;
        var target = Pick(goals.OrderBy(one => Vector2.Distance(one.position, home.position)).Take(4))!;
        var goal = new MoveTargetData { targetObjectId = target.objectId, targetPosition = target.position };
        // Of 16 equal chances, 8 send out a new troop, 2 move one to the goal, 2 call one home,
        // and stopping, starting a rally, joining one and leaving one have 1 each.
        return _chance.Next(16) switch
        {
            < 8 => new CS_TROOP_MAKE
            {
                commanderId = commanderId,
                soldierList = soldiers,
                targetData = goal,
            },
            < 10 => new CS_TROOP_MOVE { objectId = troopId, targetData = goal },
            < 12 => new CS_TROOP_MOVE
            {
                objectId = troopId,
                targetData = new() { targetObjectId = home.objectId },
            },
            12 => new CS_TROOP_STOP { objectId = troopId },
            13 => new CS_RALLY_START
            {
                commanderId = commanderId,
                soldierList = soldiers,
                targetObjectId = target.objectId,
                readyTime = 5,
            },
            14 => new CS_RALLY_PARTICIPATION
            {
                rallyObjectId = Pick(_realm.Feature<RallyFeature>().All)?.Id ?? 0,
                commanderId = commanderId,
                soldierList = soldiers,
            },
            _ => new CS_RALLY_UNJOIN { unjoinObjectId = troopId },
        };
    }

    private void ChangeSides(Player player)
    {
        // Whoever has no alliance joins the first in the list, so both players meet in the same
        // one.
        if (_realm.Alliances.Of(player) is { } former)
            _realm.Alliances.Leave(former, player.CharacterId);
        else
            _realm.Alliances.Join(_realm.Alliances.All[0], player.CharacterId);
    }

    /// <summary>
    /// Cities and troops count only if a player owns them. Woods are the only gathering places,
    /// since wood brought home leaves the counted stone as it is. The level limit holds for
    /// `NPCData` alone, not for nests and cracks.
    /// </summary>
    private bool IsGoal(FieldObjectData one) =>
        one switch
        {
            CityData city => _realm.People.PlayerOf(city.characterId) is not null,
            UserTroopData troop => _realm.People.PlayerOf(troop.characterId) is not null,
            GatherObjectData point => point.gatherType == EGatherObjectType.Woodland,
            _ => one is NPCData { npcLevel: < 6 } or MonsterNestData or CrackObjectData,
        };

    /// <summary>
    /// Sorts by random keys and takes the first. An empty list gives null, or for a value type its
    /// default with all fields zero, which callers must allow for.
    /// </summary>
    private T? Pick<T>(IEnumerable<T> all) => all.OrderBy(_ => _chance.Next()).FirstOrDefault();

    // Lists each player's soldiers by kind, and the stone of both together, which they can only take from each other. The wounded are
    // healed first, since some would die without a bed in the hospital.
    private string Count()
    {
        var books = "";
        _realm.Do(() =>
        {
            var marches = _realm.Players.SelectMany(Map.Marches.OwnedBy).ToList();
            foreach (var player in _realm.Players)
            {
                var home = player.Part<Army>().Soldiers;
                foreach (var (kind, amount) in home.Where(static one => one.Key.State == ESoldierState.HeavyDamaged))
                {
                    // This changes the realm's own books, not a copy, so each count also sends the
                    // healed back into play.
                    home[kind] = 0;
                    home[(kind.TemplateId, ESoldierState.Alive)] += amount;
                }
                var away = marches.Where(march => march.Owner == player).SelectMany(static march => march.Troop.troop.soldierData);
                // Sorted, so that the text does not depend on the order in which the soldiers are
                // stored.
                foreach (var id in home.Keys.Select(static kind => kind.TemplateId).Distinct().Order())
                    books +=
                        $"{id} {home.Where(one => one.Key.TemplateId == id).Sum(static one => one.Value) + away.Where(one => one.templateId == id).Sum(static one => one.amount)}\n";
            }
            // Stone on its way home has left one store and not yet reached the other, so it must
            // be added to keep the sum level.
            var cargo = marches.SelectMany(static march => march.Troop.troopCurrency);
            books +=
                _realm.Players.Sum(static player => player.Part<Wallet>().Currencies[ECurrencyType.Stone])
                + cargo.Where(static one => one.currencyType == ECurrencyType.Stone).Sum(static one => one.amount);
        });
        return books;
    }
}
