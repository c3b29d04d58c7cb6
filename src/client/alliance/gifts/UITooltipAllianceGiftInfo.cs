using DataCenter;

namespace Verdanth;

/// <summary>What an alliance's gift or a lucky chest may hold, and how likely each thing is.</summary>
public sealed class UITooltipAllianceGiftInfo : UITooltip
{
    [Required]
    private UIBaseItemList _chances;
    private Label? _title1Text,
        _desc1Text,
        _desc2Text;

    /// <summary>
    /// Returns the chance of each thing in percent. A thing that can be drawn in several ways is listed once, with its whole chance.
    /// </summary>
    public static List<(IStuff Thing, double Chance)> ChancesOf(string? gachaId)
    {
        var pouches = DataContext.Tables.Gacha.GetDataNode(gachaId ?? "")?.GachaDataList ?? [];
        var all = pouches.SelectMany(pouch =>
        {
            var things = pouch.RefNodeBy_GachaPouchId()?.GachaPouchDataList ?? [];
            var share = 100.0 * pouch.Prob / pouches.Sum(static one => one.Prob) / things.Sum(static one => one.Prob);
            return things.Select(thing => (Thing: (IStuff)thing, Chance: share * thing.Prob));
        });
        return
        [
            .. all.GroupBy(static one => (one.Thing.StuffId, one.Thing.StuffAmount))
                .Select(static same => (same.First().Thing, same.Sum(static one => one.Chance))),
        ];
    }

    /// <summary>
    /// Shows a gift by its row's id. The chances depend on the alliance's gift level, so none are shown outside an alliance.
    /// </summary>
    public void SetData(string giftId)
    {
        var gifts = AllianceManager.Instance.Gift.GiftLists;
        var draw = gifts.GetRandomRewardNode(DataContext.Tables.AllianceGift.GetDataNode(giftId)?.TemplateId ?? 0);
        if (AllianceManager.Instance.IsJoined)
            Show(giftId, StringUtil.FormatUI("AllianceGiftToolTipProbDesc", gifts.Level), draw?.StuffId);
        else
            Show(giftId, "", null);
    }

    public void SetData(string itemId, string? gachaId) => Show(itemId, StringUtil.FormatUI("GachaToolTipProbDesc"), gachaId);

    private void Show(string id, string heading, string? gachaId)
    {
        _title1Text.SetTextSafe(StringTable.GetItemNameString(id));
        _desc1Text.SetTextSafe(StringTable.GetItemDescString(id));
        _desc2Text.SetTextSafe(heading);
        var chances = ChancesOf(gachaId);
        _chances.AddOrUpdateItems<UITooltipAllianceGiftItem>(chances.Count, (i, row) => row.SetData(chances[i].Thing, chances[i].Chance));
    }
}
