/*
 * Checks rules that span several of the game's sheets: amounts, levels, looks, spots, lessons and
 * discounts. Each test reads the tables that the constructor loads and compares one sheet with
 * another, mostly as whole sequences, so that a failure shows the row at fault. Follow holds the
 * rule for unbroken levels, and PriceInStore gives the store's price against which discounts are
 * measured. Nothing here changes the tables.
 */
using DataCenter;
using NetworkMessage;
using Xunit;

namespace Tests.Data;

/// <summary>What the game's own sheets must agree on among themselves, where no single reference tells.</summary>
[Collection(nameof(DataContext))]
public class ContentTests
{
    /// <summary>
    /// xunit makes a new instance for each test, so each one loads tables of its own.
    /// </summary>
    private readonly DataTables _tables = new();

    public ContentTests()
    {
        Assert.True(_tables.InitializeWithCustomLoader(SheetFolder.Content, out var faults), string.Join('\n', faults));
    }

    [Fact]
    public void The_last_temple_opens_as_many_as_a_city_may_ever_have()
    {
        var temples = _tables.BuildingTemple.DataList;
        // Last takes the amount from the latest temple row that names the building, which is the
        // final one because Levels_follow_one_another holds these rows in order. A building that
        // no temple opens makes Last throw, and so fails too.
        Assert.Equal(
            _tables.BuildingBasic.DataList.Select(row => (row.Id, row.MaxAmount)),
            _tables.BuildingBasic.DataList.Select(row =>
                (
                    row.Id,
                    temples.SelectMany(temple => temple.OpenBuildingList).Last(open => open.OpenBuildingId == row.Id).OpenBuildingAmount
                )
            )
        );
        Assert.Equal(
            _tables.Decoration.DataList.Select(row => (row.Id, row.MaxAmount)),
            _tables.Decoration.DataList.Select(row =>
                (row.Id, temples.SelectMany(temple => temple.OpenDecoList).Last(open => open.OpenDecoId == row.Id).OpenDecoAmount)
            )
        );
    }

    [Fact]
    public void Each_band_on_the_map_fears_a_kind_of_soldier_and_not_all_the_same()
    {
        var bands = _tables.NpcLevel.DataList.Where(static row => row.GroupId == "Barbarian").Select(static row => row.TroopPreset);
        var feared = bands
            .Select(id => _tables.TroopPreset.GetDataNode(id)!.SoldierList)
            .Select(list => UnitMix.Of(list.Select(one => (_tables.Soldier.GetDataNode(one.Id), (long)one.Count))).Weakness)
            .ToList();
        // A band whose mix has no weakness gives null; three different weaknesses must occur over
        // all the bands.
        Assert.DoesNotContain(null, feared);
        Assert.Equal(3, feared.Distinct().Count());
    }

    [Fact]
    public void Each_task_of_the_day_has_a_name()
    {
        // The name is tied to its task only by the text id "QuestName_" and the task's id, which
        // no reference in the sheets checks.
        var names = _tables.StringQuest.DataList.Select(static row => row.Id).ToHashSet();
        var tasks = _tables.DailyQuest.GroupList.SelectMany(static group => group.QuestList);
        Assert.DoesNotContain(tasks, task => !names.Contains($"QuestName_{task.Id}"));
    }

    [Fact]
    public void Levels_follow_one_another()
    {
        Assert.All(_tables.BuildingLevel.DataList.GroupBy(row => row.BuildingType), group => Follow(group.Select(row => row.Level)));
        Assert.All(_tables.ResearchLevel.DataList.GroupBy(row => row.ResearchId), group => Follow(group.Select(row => row.Level)));
        // Only these rows are sorted first: they may stand in any order, but a gap or a repeated
        // level still fails. The others must be in order in the sheet itself.
        Assert.All(
            _tables.FieldObjectSearch.DataList.GroupBy(row => (row.DetailType, row.WorldType, row.Season)),
            group => Follow(group.Select(row => row.Level).Order())
        );
        Follow(_tables.BuildingTemple.DataList.Select(row => row.Level));
        Follow(_tables.AllianceGiftLevel.DataList.Select(row => row.GiftLevel));
    }

    [Fact]
    public void Whatever_stands_in_a_city_has_a_look_for_every_civilization_and_age()
    {
        // OfType drops the temple rows whose age is null.
        var ages = _tables.BuildingTemple.DataList.Select(row => row.Age).OfType<EAge>().ToList();
        foreach (var civilization in _tables.CivilizationBasic.DataList.Where(row => row.IsSelectable).Select(row => row.Id))
        {
            ECivilizationType[] fitting = [civilization, ECivilizationType.Common];
            foreach (var age in ages)
            {
                var fortress = Assert.Single(
                    _tables.BuildingResourceFortress.DataList,
                    row => row.CivilizationId == civilization && row.AgeValue == age
                );
                var looks = _tables.BuildingResource.DataList.Where(row => row.AgeValue == age && fitting.Contains(row.CivilizationId));
                // A building without a row of its own for this age passes if the fortress row has
                // a node for it. Decorations below have no such second source.
                Assert.DoesNotContain(
                    _tables.BuildingBasic.DataList.Select(row => row.Id).Except(looks.Select(row => row.BuildingType)),
                    building => fortress.GetBuildingResourceNode(building) is null
                );
                var pieces = _tables.DecoResource.DataList.Where(row => row.AgeValue == age && fitting.Contains(row.CivilizationId));
                Assert.Empty(_tables.Decoration.DataList.Select(row => row.Id).Except(pieces.Select(row => row.DecoId)));
            }
        }
    }

    [Fact]
    public void Both_sides_of_an_adventure_stand_on_its_map()
    {
        foreach (var area in _tables.AdventureArea.DataList)
        {
            var map = _tables.AdventureFieldSpawnSpots.GetFieldMapInfoNode(area.MapIndex)!;
            // Enemy and troop slots are gathered into one list, since both must name spots of the
            // area's own map.
            var spots = area.AdventureEnemySlotList.Select(slot => slot.SpotTemplateId).ToList();
            spots.AddRange(area.AdventureTroopSlotList.Select(slot => slot.SpotTemplateId));
            Assert.All(spots, spot => Assert.NotNull(map.GetSpotDataNode(spot)));
        }
    }

    [Fact]
    public void Each_lesson_leads_to_the_next_and_the_last_ends()
    {
        var lessons = _tables.TutorialForced.DataList;
        // Ids 1, 2, 3 must have the next ids 2, 3, 0. Both sequences follow the sheet, so the
        // lessons must also stand in the order they are played.
        Assert.Equal([.. lessons.Skip(1).Select(lesson => lesson.TemplateId), 0], lessons.Select(lesson => lesson.NextTemplateId));
    }

    /// <summary>Of goods that the store sells as well, or something of their kind.</summary>
    [Fact]
    public void A_discount_is_what_the_goods_cost_less_than_in_the_store()
    {
        // Only offers paid in gems are taken, because the store's prices they are held against are
        // in gems.
        var carried = _tables.BuildingSpecialShop.GoodsInfoList.SelectMany(static merchant => merchant.GoodsList);
        var offers = _tables
            .StoreVip.DataList.Select(static row => (Item: row.Id, Price: (long)row.CostNode.StuffAmount, Off: row.CostNode.Discount))
            .Concat(
                carried
                    .Where(static one => one.CostId == "Gem")
                    .Select(static one => (Item: one.StuffId, Price: one.CostAmount, Off: one.DiscountRatio))
            );
        // A price of 80 against 100 in the store with a stated 20 gives 0; a stated 22 gives -2
        // and fails. The range leaves room for rounding. Goods without a store price are left out,
        // which needs NotForSale to lie above every real price.
        Assert.All(
            offers.Where(offer => PriceInStore(offer.Item) < InstantPacks.NotForSale),
            offer => Assert.InRange(100 - 100.0 * offer.Price / PriceInStore(offer.Item) - offer.Off, -1, 2)
        );
    }

    /// <summary>
    /// Tries the store's own row first, then the price of the time an item saves, then that of the
    /// currency it holds. An id found in neither StoreNormal nor ItemNormal ends in a null
    /// reference and fails the test.
    /// </summary>
    private long PriceInStore(string id)
    {
        if (_tables.StoreNormal.GetDataNode(id) is { } row)
            return row.CostNode.StuffAmount;
        var item = _tables.ItemNormal.GetDataNode(id)!;
        if (item.AccelerateInfoNode is { AccelerateTime: > 0 and var seconds })
            return InstantPacks.PriceOfTime(_tables, seconds);
        return item.RewardTypeInfoNode is { StuffId: { } currency } held
            ? InstantPacks.PriceOfCurrency(_tables, currency, held.StuffAmount)
            : InstantPacks.NotForSale;
    }

    /// <summary>
    /// Levels start at 1 and rise by one: 1, 2, 4 fails at the third, where 3 is expected.
    /// </summary>
    private static void Follow(IEnumerable<int> levels) => Assert.All(levels, (level, i) => Assert.Equal(i + 1, level));
}
