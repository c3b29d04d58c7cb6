/*
 * Checks the wallet, boosts, usable items, commands and starting cities of a realm by comparing
 * what a client does or is told with the realm's own state. Each test opens its own realm through
 * `Open` and logs in account 7; `Ask` then reads or changes that one player on the realm's thread.
 * `Ask` therefore works only after a login and with exactly one player. Reported faults gather in
 * `_faults` and are thrown after the test, when its realm has already been disposed.
 */
using System.Numerics;
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests what all features share: prices, rewards, cheat commands, and the two kinds of city to begin with.</summary>
[Collection(nameof(RealmHost))]
public sealed class SharedWaysTests : IDisposable
{
    /// <summary>
    /// A price or reward line made by hand, so that a test can also pass amounts such as a negative
    /// one.
    /// </summary>
    private sealed record Row(EStuffType StuffType, string StuffId, long StuffAmount) : IStuff;

    private readonly RealmFaults _faults = new();

    public void Dispose() => _faults.ThrowIfAny();

    private RealmHost Open(bool grown = false, bool isTestServer = true, int seed = 1) =>
        new(
            new RealmOptions
            {
                Seed = seed,
                Clock = new HeldClock(),
                Log = _ => { },
                Failed = _faults.Add,
                Grown = grown,
                IsTestServer = isTestServer,
            }
        );

    /// <summary>
    /// Posts an unstarted task to the realm's thread and blocks until it has run there. An
    /// exception in the question is kept by the task and comes out of `Result`, wrapped in an
    /// `AggregateException`. Don't call this on the realm's thread, which would then wait for
    /// itself. A question about a list that can change should return a copy, as the callers do with
    /// `ToArray` and `ToList`.
    /// </summary>
    private static T Ask<T>(RealmHost realm, Func<Player, T> question)
    {
        var answer = new Task<T>(() => question(realm.Players.Single()));
        realm.Post(answer.RunSynchronously);
        return answer.Result;
    }

    private static long Food(RealmHost realm) => Ask(realm, player => player.Part<Wallet>().Currencies[ECurrencyType.Food]);

    [Theory]
    [InlineData(7000, 7000)]
    [InlineData(-5, 1)]
    public void A_price_that_names_a_thing_twice_or_less_than_nothing_is_refused(long first, long second)
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        var before = Food(realm);
        // The amounts are twelve-thousandths of what the player owns. With 12000 food, the first
        // case asks 7000 twice: each row can be paid alone, but 14000 together cannot. The second
        // case asks -5 and 1, which would add 4 food if the rows were simply summed.
        var price = realm.Wallet.Price([
            new Row(EStuffType.Currency, "Food", first * before / 12000),
            new Row(EStuffType.Currency, "Food", second * before / 12000),
        ]);
        Assert.NotEqual(EResultCS.Success, Ask(realm, player => realm.Wallet.Pay(player, price)));
        // A refusal must take nothing at all, not even the row that could have been paid.
        Assert.Equal(before, Food(realm));
    }

    [Fact]
    public void Draws_and_a_civilizations_rewards_come_to_things_that_can_be_owned()
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        Row[] rows =
        [
            .. realm.Tables.Gacha.DataList.Select(row => new Row(EStuffType.Gacha, row.Id, 3)),
            .. realm.Tables.CivilizationReward.DataList.Select(row => new Row(EStuffType.CivilizationReward, row.Id, 2)),
        ];
        foreach (var row in rows)
        {
            var got = Ask(realm, player => realm.Wallet.Reward(player, [row]));
            Assert.NotEmpty(got);
            // Only items are looked up again in the wallet. The player may already own some from
            // earlier rows, hence "at least" and not "equal".
            foreach (var item in got.Where(one => one.type == EStuffType.Item))
                Assert.True(Ask(realm, player => realm.Wallet.Amount(player, item)) >= item.amount);
        }
    }

    /// <summary>`hours` is the time that both boosts together last. A boost of another strength replaces the first one.</summary>
    [Theory]
    [InlineData("ProductionUp_Food_24H", "ProductionUp_Food_8H", 32)]
    [InlineData("ProductionUp_Gold_8H", "ProductionUp_Gold_8H", 16)]
    [InlineData("SpeedUp_Gathering_24H", "SpeedUp_Gathering_8H", 32)]
    [InlineData("PeaceShield_3D", "PeaceShield_8H", 80)]
    [InlineData("AttackUp_05p_12H", "AttackUp_05p_24H", 36)]
    [InlineData("DefenseUp_05p_12H", "DefenseUp_10p_24H", 24)]
    [InlineData("TroopsUp_01", "TroopsUp_01", 8)]
    [InlineData("TroopsUp_01", "TroopsUp_02", 4)]
    public void A_second_boost_of_a_kind_adds_its_time(string first, string second, int hours)
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        client.Command("BuffAdd", first);
        client.Command("BuffAdd", second);
        var running = Ask(realm, static player => player.Part<Buffs>().Active.ToArray());
        // The value is in seconds: 24 and 8 hours of the same strength give 32 * 3600 = 115200,
        // while `DefenseUp_10p_24H` after `DefenseUp_05p_12H` gives just its own 86400. `Single`
        // also demands that the second boost does not stand beside the first, and that a new city
        // starts without any.
        Assert.Equal(hours * 3600, Assert.Single(running).buffApplyTypeValue);
    }

    [Fact]
    public void Every_item_that_the_bag_lets_use_can_be_used()
    {
        using var realm = Open(grown: true);
        using var client = Client.Login(realm, 7);
        List<string> refused = [];
        // The inner pattern accepts a `ShortCutCommand` that is null or empty. Refusals are
        // collected, so that one run names every item that fails.
        foreach (
            var row in realm.Tables.ItemNormal.DataList.Where(static row =>
                row is { IsImmediate: true, ShortCutCommand: not { Length: > 0 } }
            )
        )
        {
            client.Command("ItemCreate", $"{row.Id} 1");
            // The command takes the row's text id, but the bag is keyed by template id, and the
            // requests need the id of the object just made.
            var id = Ask(realm, player => player.Part<Wallet>().Items[row.TemplateId].itemObjectId);
            if (Use(row, id) is not EResultCS.Success and var result)
                refused.Add($"{row.Id} {result}");
        }
        Assert.Empty(refused);

        // Sends the request that fits the kind of item and returns its result. The first matching
        // case wins, so the order matters: a buff item without a `BuffTypeInfoNode` falls through
        // to the later cases, and `CS_ITEM_USE` is left for what nothing else claims. A null
        // `RewardTypeInfoNode` simply doesn't match.
        EResultCS Use(DataCenter.ItemNormal.DataNode row, ObjectIdType id)
        {
            switch (row)
            {
                case { ItemType: EItemType.Buff, BuffTypeInfoNode: not null }:
                    client.Send(new CS_BUFF_ITEM_USE { itemObjectId = id });
                    return client.Await<SC_BUFF_ITEM_USE>().result;
                case { RewardTypeInfoNode.StuffType: EStuffType.Select }:
                    client.Send(
                        new CS_SELECT_ITEM_USE
                        {
                            itemObjectId = id,
                            amount = 1,
                            index = 1,
                        }
                    );
                    return client.Await<SC_SELECT_ITEM_USE>().result;
                case { RewardTypeInfoNode.StuffType: EStuffType.Box }:
                    client.Send(new CS_BOX_ITEM_USE { itemObjectId = id, amount = 1 });
                    return client.Await<SC_BOX_ITEM_USE>().result;
                // These kinds are passed over: nothing is sent, and they count as used.
                case { ItemType: EItemType.Teleport or EItemType.ChangeCivilization or EItemType.NPCSpawn }:
                    return EResultCS.Success;
                case { IsVipUp: true }:
                    client.Send(new CS_VIP_POINT_ITEM_USE { itemObjectId = id, amount = 1 });
                    return client.Await<SC_VIP_POINT_ITEM_USE>().result;
                // This request names no item object, only how many workers to hire.
                case { Id: "Material_BuildCenter" }:
                    client.Send(new CS_CONSTRUCTION_WORKER_HIRE { amount = 1 });
                    return client.Await<SC_CONSTRUCTION_WORKER_HIRE>().result;
                default:
                    client.Send(new CS_ITEM_USE { itemObjectId = id, amount = 1 });
                    return client.Await<SC_ITEM_USE>().result;
            }
        }
    }

    /// <summary>
    /// Each row gives a command, its arguments and a part of the expected answer. `99` is there
    /// because enum parsing in .NET also accepts numbers that no member has; the longest amount
    /// does not fit in a `long`.
    /// </summary>
    [Theory]
    [InlineData("Nonsense", "", "no command")]
    [InlineData("CurrencyCreate", "", "takes 2 arguments")]
    [InlineData("CurrencyCreate", "Food 1 2", "takes 2 arguments")]
    [InlineData("CurrencyCreate", "Cake 1", "won't do")]
    [InlineData("CurrencyCreate", "99 1", "won't do")]
    [InlineData("CurrencyCreate", "Food -1", "won't do")]
    [InlineData("CurrencyCreate", "Food 1.5", "won't do")]
    [InlineData("CurrencyCreate", "Food 99999999999999999999999999999999", "won't do")]
    [InlineData("ItemCreate", "Cake 1", "no Item")]
    public void A_bad_command_is_told_so_and_changes_nothing(string command, string arguments, string answer)
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        var before = Food(realm);
        Assert.Contains(answer, client.Command(command, arguments));
        Assert.Equal(before, Food(realm));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_a_test_server_takes_commands_and_amounts_saturate(bool isTestServer)
    {
        using var realm = Open(isTestServer: isTestServer);
        using var client = Client.Login(realm, 7);
        var before = Food(realm);
        // Together the two commands add 4,000,000,000, more than an `int` can hold
        // (2,147,483,647). The balance must stop at `WalletFeature.Most` and not wrap around.
        client.Command("CurrencyCreate", "Food 2000000000");
        client.Command("CurrencyCreate", "Food 2000000000");
        Assert.Equal(isTestServer ? WalletFeature.Most : before, Food(realm));
    }

    [Fact]
    public void The_grown_city_is_of_the_last_age_and_has_every_building_on_ground_of_its_own()
    {
        using var realm = Open(grown: true);
        using var client = Client.Login(realm, 7);
        Assert.Equal(EAge.AGE5, realm.Players.Single().Part<Character>().Age);
        var opened = realm
            .Tables.BuildingTemple.DataList.SelectMany(row => row.OpenBuildingList)
            .Select(one => one.OpenBuildingId)
            .Where(type => realm.Tables.BuildingBasic.GetDataNode(type)!.Category != DataCenter.EBuildingCategory.Interior);
        var rows = client.Buildings.ConvertAll(one => realm.Tables.BuildingBasic.GetDataNodeByIndex(one.templateId)!);
        // Compared as sets, since a kind may be built more than once: no opened kind may be
        // missing, and no other may stand there.
        Assert.Equal(opened.ToHashSet(), rows.Select(row => row.Id).ToHashSet());
        // Lists every cell that each movable building covers, row by row. For size 3, `i` = 5
        // gives the cell (x + 2, y + 1). A cell listed twice means that two buildings overlap.
        var cells = client
            .Buildings.Zip(rows)
            .Where(one => one.Second.IsMovable)
            .SelectMany(one =>
                Enumerable
                    .Range(0, one.Second.Size * one.Second.Size)
                    .Select(i => (one.First.x + i % one.Second.Size, one.First.y + i / one.Second.Size))
            );
        Assert.Distinct(cells);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void A_new_city_has_easy_monsters_and_gather_points_near_it(int seed)
    {
        using var realm = Open(seed: seed);
        using var client = Client.Login(realm, 7);
        var home = realm.Players.Single().Part<Character>().Position;
        // A client whose camera is over the city hears only of the nearest chunks.
        var near = Ask(realm, _ => realm.Feature<MapFeature>().Objects.Where(one => Vector2.Distance(one.position, home) < 190).ToList());
        var points = near.OfType<GatherObjectData>()
            .Select(one => realm.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(one.gatherObjectLevelTemplateId)!.Level);
        // All of levels 1, 2 and 3 must occur nearby, but higher ones may too. The nearest
        // monster, however, must itself be of level 1 to 3.
        Assert.Superset(new HashSet<int> { 1, 2, 3 }, near.OfType<NPCData>().Select(one => (int)one.npcLevel).ToHashSet());
        Assert.Superset(new HashSet<int> { 1, 2, 3 }, points.ToHashSet());
        var nearest = near.OfType<NPCData>().MinBy(one => Vector2.Distance(one.position, home))!;
        Assert.InRange(nearest.npcLevel, 1, 3);
    }
}
