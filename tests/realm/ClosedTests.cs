/*
 * Plays one busy scene on a realm with a stepped clock, closes it or copies its database, and
 * opens another realm on what was kept. Begin sets up the scene for three players, Open ties a
 * realm to a named folder, Copy clones the "open" folder under another name, and EndOf lets time
 * run and boils the outcome down to a comparable string. Time passes only where a test advances
 * the clock, so a reopened realm needs a clock that stands at or after the moment its database was
 * kept.
 */
using System.Numerics;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests that marches, fights, a siege and a rally of three players go on after the realm was closed.</summary>
[Collection(nameof(RealmHost))]
public sealed class ClosedTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("closed").FullName;
    private readonly RealmFaults _faults = new();

    /// <summary>
    /// The folder goes first, because ThrowIfAny may throw and would otherwise leave it behind.
    /// </summary>
    public void Dispose()
    {
        Directory.Delete(_folder, recursive: true);
        _faults.ThrowIfAny();
    }

    [Fact]
    public void A_realm_that_is_closed_at_any_moment_comes_to_the_same_end_as_one_that_went_on()
    {
        const int Closings = 5;
        var chance = new Random(1);
        // The seed makes the moments the same in each run. They are sorted because the clock is
        // advanced by differences: 11 and 25 seconds, for example, become steps of 11 and 14.
        var moments = Enumerable.Range(0, Closings).Select(_ => TimeSpan.FromSeconds(100 * chance.NextDouble())).Order().ToList();
        string end;
        var clock = new SteppedClock();
        using (var realm = Open("open", clock))
        {
            Begin(realm);
            var last = TimeSpan.Zero;
            foreach (var moment in moments)
            {
                clock.Advance(moment - last);
                last = moment;
                // This empty action passes through the realm after the clock's step and before the
                // copy, which is taken in an action of its own.
                realm.Do(static () => { });
                realm.Do(() => Copy($"{moment.Ticks}"));
            }
            end = EndOf(realm, clock);
        }
        foreach (var moment in moments)
        {
            // Each copy gets a fresh clock set to its own moment, so no time is lost between
            // copying and reopening.
            clock = new SteppedClock();
            clock.Advance(moment);
            using var again = Open($"{moment.Ticks}", clock);
            // The ends are taken at different times, an hour after the last moment for the first
            // realm and an hour after its own moment for each copy. They can only match if
            // everything has settled by then.
            Assert.Equal(end, EndOf(again, clock));
        }
    }

    [Fact]
    public void Who_is_after_another_players_troop_on_its_way_stays_so()
    {
        var clock = new SteppedClock();
        using (var realm = Open("open", clock))
        {
            Begin(realm);
            // The troop has walked on since the realm last computed its position.
            foreach (var seconds in new[] { 1, 0.3 })
                clock.Advance(TimeSpan.FromSeconds(seconds));
        }
        using var again = Open("open", clock);
        again.Do(() =>
        {
            var map = again.Feature<MapFeature>();
            // The pursuit is the march that Begin sends for player 9 with commander 2. Its target
            // must still resolve to a troop after reopening, not to a city or to nothing.
            Assert.Contains(map.Marches.OwnedBy(again.PlayerOf(9)!), march => map.Find(march.Move.targetObjectId) is UserTroopData);
        });
    }

    [Fact]
    public void Who_is_after_another_players_troop_catches_it_also_while_the_realm_is_closed()
    {
        // This is the commander whom Begin sends after the troop. Player 9's other march has
        // commander 1, so the filter keeps its reports from satisfying the test.
        const int Pursuer = 2;
        var clock = new SteppedClock();
        using (var realm = Open("open", clock))
        {
            Begin(realm);
            clock.Advance(TimeSpan.FromSeconds(3));
        }
        // No realm is open during this half hour, so the catch has to be worked out from the kept
        // state.
        clock.Advance(TimeSpan.FromMinutes(30));
        using var again = Open("open", clock);
        again.Do(() =>
            Assert.Contains(
                again.PlayerOf(9)!.Part<Mailbox>().Mails,
                static mail => mail.contentsType == EMailContentsType.BattleReport && mail.contents.Contains($"\"mainCommander\":{Pursuer}")
            )
        );
    }

    /// <summary>
    /// The same name leads to the same database file, so a second call with it continues the
    /// earlier realm.
    /// </summary>
    private RealmHost Open(string name, SteppedClock clock) =>
        new(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = clock,
                Log = _ => { },
                Failed = _faults.Add,
                KeepFile = Path.Combine(Directory.CreateDirectory(Path.Combine(_folder, name)).FullName, "realm.db"),
                Grown = true,
            }
        );

    /// <summary>
    /// Takes all files of the folder, not just realm.db, in case the database keeps others beside
    /// it. File.Copy refuses to overwrite, so a name can be used once.
    /// </summary>
    private void Copy(string name)
    {
        Directory.CreateDirectory(Path.Combine(_folder, name));
        foreach (var file in Directory.GetFiles(Path.Combine(_folder, "open")))
            File.Copy(file, Path.Combine(_folder, name, Path.GetFileName(file)));
    }

    // Lets an hour pass. Returns each player's reports, the places where troops stay, and the number of soldiers at home, well or wounded.
    private static string EndOf(RealmHost realm, SteppedClock clock)
    {
        clock.Advance(TimeSpan.FromHours(1));
        var end = "";
        realm.Do(() =>
        {
            var map = realm.Feature<MapFeature>();
            foreach (var player in realm.Players)
            {
                // Only the type of a report counts, and for battles also the contents up to the
                // first comma. The remaining contents are not compared.
                var reports = player
                    .Part<Mailbox>()
                    .Mails.Where(static mail => mail.category == EMailCategory.Report)
                    .Select(static mail =>
                        mail.contentsType + (mail.contentsType == EMailContentsType.BattleReport ? mail.contents.Split(',')[0] : "")
                    );
                var places = map.Marches.OwnedBy(player).Select(march => map.Find(march.Troop.stayAt)?.type.ToString());
                // Sorting makes the result independent of the order in which reports arrived and
                // marches are listed. A march that stays nowhere adds an empty entry.
                end += $"{string.Join(' ', reports.Concat(places).Order())} {player.Part<Army>().Soldiers.Values.Sum()}\n";
            }
        });
        return end;
    }

    /// <summary>
    /// Must run on a new realm before the clock moves. The three clients are disposed on return, so
    /// everything after that happens with these players disconnected.
    /// </summary>
    private static void Begin(RealmHost realm)
    {
        using var first = Client.Login(realm, 7);
        using var second = Client.Login(realm, 8);
        using var third = Client.Login(realm, 9);
        second.Command("AllSoldierCreate", "100000");
        Rally rally = null!;
        realm.Do(() =>
        {
            var (map, marches) = (realm.Feature<MapFeature>(), realm.Feature<MapFeature>().Marches);
            var (one, two, enemy) = (realm.PlayerOf(7)!, realm.PlayerOf(8)!, realm.PlayerOf(9)!);
            // Leaves player 7 and player 8 alone together in one alliance, with player 9 outside
            // it and thus hostile to both.
            foreach (var other in new[] { two, enemy })
                if (realm.Alliances.Of(other) is { } former)
                    realm.Alliances.Leave(former, other.CharacterId);
            var alliance = realm.Alliances.Of(one)!;
            alliance.Members.RemoveAll(member => member.CharacterId != one.CharacterId);
            Assert.Equal(EResultCS.Success, realm.Alliances.Join(alliance, two.CharacterId));

            Send(one, 1, 60_000, Nearest<CityData>(one, city => city is { usingPeaceShield: false, templeLevel: > 5 and < 12 }));
            Send(one, 2, 500, map.CityOf(two));
            Send(one, 3, 30_000, Nearest<CrackObjectData>(one, static crack => crack.buildingState == EOccupiedBuildingState.FirstOpened));
            Send(two, 1, 70_000, Nearest<NPCData>(two, static band => band.npcLevel == 8));
            Send(two, 2, 500, Nearest<NPCData>(two, static band => band.npcLevel == 9));
            var point = Nearest<GatherObjectData>(two, static point => point is { troopObjectId: 0, amount: > 20_000 });
            var gatherer = Send(two, 3, 5_000, point);
            // The gatherer is halted and set to work at once, without walking, so that the point
            // is already occupied when the raider is sent there.
            marches.Stand(gatherer, EMoveState.StopNormal);
            Assert.True(marches.Gather(gatherer, point));
            var raider = Send(enemy, 1, 20_000, map.CityOf(enemy));
            marches.Stand(raider, EMoveState.StopNormal);
            // The raider is mustered at home but put down 150 units beside the point, which leaves
            // it a short way to walk.
            raider.Troop.position = point.position + new Vector2(150, 0);
            marches.Go(raider, default, point.objectId);
            // The inner call runs first: player 7's troop sets out for player 9's city, and that
            // moving troop becomes the target of player 9's commander 2.
            Send(enemy, 2, 5_000, Send(one, 5, 500, map.CityOf(enemy)).Troop);
            var leader = Send(one, 4, 30_000, map.CityOf(one));
            var nest = Nearest<MonsterNestData>(one, static _ => true);
            // The 40 seconds are fewer than the 100 over which the moments are drawn, so copies
            // can fall on either side of them.
            rally = realm.Feature<RallyFeature>().Found(leader, nest, TimeSpan.FromSeconds(40), default, 1_000_000);

            // Skips whatever belongs to the alliance of players 7 and 8. The scene needs a match
            // for each call, since without one the result is null and Send fails on it.
            T Nearest<T>(Player player, Func<T, bool> suits)
                where T : FieldObjectData =>
                map
                    .Objects.OfType<T>()
                    .Where(one => suits(one) && StationFeature.AllianceOf(one) != alliance.Id)
                    .MinBy(one => Vector2.Distance(one.position, player.Part<Character>().Position))!;

            // Adds the soldiers to the player's army before mustering them, so a troop's size
            // doesn't depend on what the player had.
            March Send(Player player, int commander, long amount, FieldObjectData target)
            {
                var kind = player.Part<Army>().Soldiers.Keys.First(static kind => kind.State == ESoldierState.Alive);
                player.Part<Army>().Soldiers[kind] += amount;
                List<SoldierData> soldiers = [new() { templateId = kind.TemplateId, amount = amount }];
                var goal = new MoveTargetData { targetObjectId = target.objectId };
                return realm.Feature<MarchFeature>().Muster(player, commander, 0, soldiers, goal);
            }
        });
        // Needs one kind with at least 30,000 soldiers, which is why player 8 ran the cheat
        // command above.
        var recruit = realm.PlayerOf(8)!.Part<Army>().Soldiers.First(static one => one.Value >= 30_000).Key.TemplateId;
        second.Send(
            new CS_RALLY_PARTICIPATION
            {
                rallyObjectId = rally.Id,
                commanderId = 4,
                soldierList = [new() { templateId = recruit, amount = 30_000 }],
            }
        );
        // Waiting for the answer makes sure that player 8 has joined the rally before a caller
        // advances the clock.
        Assert.Equal(EResultCS.Success, second.Await<SC_RALLY_PARTICIPATION>().result);
    }
}
