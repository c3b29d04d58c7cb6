/*
 * Flattens rewards into expected amounts by name. Of passes each reward to Add, which opens
 * containers by calling itself, directly or through AddItem and AddDraws, and multiplies the
 * amount at each level. All of them write to the one dictionary that Of creates. The recursion
 * ends at things that cannot be opened, so the tables must not contain a loop.
 */
using DataCenter;
using NetworkMessage;

namespace Tests.Balance;

/// <summary>
/// Computes what rewards are worth on average, as goods, gems and seconds of hourglasses. Boxes, keys and draws count as what they contain.
/// </summary>
internal sealed class Worth(DataTables tables)
{
    /// <summary>
    /// The beginning of the names under which hourglasses are counted. There is one name for each kind of work, and the amount is in
    /// seconds.
    /// </summary>
    public const string Hourglass = "Hourglass_";

    private const int DrawsPerChest = 3;

    public Dictionary<string, double> Of(IEnumerable<IStuff> rewards)
    {
        var sum = new Dictionary<string, double>();
        foreach (var one in rewards)
            Add(sum, one.StuffType, one.StuffId, one.StuffAmount);
        return sum;
    }

    private void Add(Dictionary<string, double> sum, EStuffType type, string id, double amount)
    {
        // A box counts in full, a selection only as its first entry. Whatever has no row in its
        // table reaches the last branch and is counted under its own id.
        if (type == EStuffType.Box && tables.Box.GetDataNode(id) is { } box)
        {
            foreach (var one in box.BoxDataList)
                Add(sum, one.StuffType, one.StuffId, one.StuffAmount * amount);
        }
        else if (type == EStuffType.Select && tables.Select.GetDataNode(id)?.SelectDataList is [var first, ..])
            Add(sum, first.StuffType, first.StuffId, first.StuffAmount * amount);
        else if (type == EStuffType.Gacha && tables.Gacha.GetDataNode(id) is { } draw)
            AddDraws(sum, draw, amount);
        else if (type == EStuffType.Item && tables.ItemNormal.GetDataNode(id) is { } item)
            AddItem(sum, item, amount);
        else
        {
            // Both kinds of gems share one sum, which callers read as "Gem".
            var name = id == nameof(ECurrencyType.Gem_Free) ? nameof(ECurrencyType.Gem) : id;
            sum[name] = sum.GetValueOrDefault(name) + amount;
        }
    }

    private void AddItem(Dictionary<string, double> sum, DataCenter.ItemNormal.DataNode item, double amount)
    {
        // The first match wins. An item that matches none adds nothing, whereas Add counts an
        // unknown item by id.
        if (item.RewardTypeInfoNode is { } inside)
            Add(sum, inside.StuffType, inside.StuffId, inside.StuffAmount * amount);
        else if (item.AccelerateInfoNode is { } hourglass)
            Add(sum, EStuffType.None, $"{Hourglass}{hourglass.AccelerateType}", hourglass.AccelerateTime * amount);
        else if (Array.Find(tables.BuildingPub.DataList, chest => chest.KeyItem == item.Id) is { } chest)
            Add(sum, EStuffType.Gacha, chest.RewardDataNode.StuffId, DrawsPerChest * amount);
    }

    private void AddDraws(Dictionary<string, double> sum, DataCenter.Gacha.DataNode draw, double times)
    {
        // Prob is a weight, so it is divided by the sum of its list. With 3 draws, a pouch of 30
        // in 100 and a thing of 1 in 4 that gives 20, the result is 3 * 0.3 * 0.25 * 20 = 4.5.
        double pouches = draw.GachaDataList.Sum(static one => one.Prob);
        foreach (var pouch in draw.GachaDataList)
        {
            var things = tables.GachaPouch.GetDataNode(pouch.GachaPouchId)!.GachaPouchDataList;
            double chances = things.Sum(static one => one.Prob);
            foreach (var one in things)
                Add(sum, one.StuffType, one.StuffId, times * pouch.Prob / pouches * one.Prob / chances * one.StuffAmount);
        }
    }
}
