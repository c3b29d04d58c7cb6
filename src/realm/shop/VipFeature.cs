using NetworkMessage;
using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Realm;

/// <summary>VIP points come out of medals, the player's own or bought.</summary>
internal sealed class VipFeature : Feature
{
    private ItemFeature Items => Realm.Feature<ItemFeature>();

    protected override void Begin()
    {
        On<CS_VIP_POINT_ITEM_USE>(UseMedals);
        On<CS_VIP_GOODS_BUY_AND_USE>(BuyMedals);
    }

    public override void Login(Player player) => player.Send(new SC_VIP_DATA { accumulatedVipPoint = player.Part<Vip>().Points });

    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) =>
        LevelOf(player).StatDataList.Select(static stat => (stat.StatId, stat.StatValue, stat.StatReason));

    /// <summary>The row of the player's level: a row's `RequirePoint` is the total at which it is left.</summary>
    public DataCenter.Vip.DataNode LevelOf(Player player) =>
        Realm.Tables.Vip.DataList.FirstOrDefault(row => row.RequirePoint > player.Part<Vip>().Points) ?? Realm.Tables.Vip.DataList[^1];

    private void UseMedals(Player player, CS_VIP_POINT_ITEM_USE message)
    {
        var medal = Items.Find(player, message.itemObjectId);
        var result = Add(player, medal, message.amount, () => Items.Spend(player, medal, message.amount));
        player.Send(new SC_VIP_POINT_ITEM_USE { result = result, accumulatedVipPoint = player.Part<Vip>().Points });
    }

    private void BuyMedals(Player player, CS_VIP_GOODS_BUY_AND_USE message)
    {
        var result = Add(player, Items.Goods(message.goodsTID), message.amount, () => Items.Buy(player, message.goodsTID, message.amount));
        player.Send(new SC_VIP_GOODS_BUY_AND_USE { result = result, accumulatedVipPoint = player.Part<Vip>().Points });
    }

    private EResultCS Add(Player player, ItemRow? medal, long amount, Func<EResultCS> pay)
    {
        if (medal?.VipPointInfoNode is not { } gives)
            return EResultCS.FailedInsufficientItem;
        var last = Realm.Tables.Vip.DataList[^1];
        if (LevelOf(player) == last)
            return EResultCS.FailedAlreadyMaxVipPoint;
        var result = pay();
        if (result != EResultCS.Success)
            return result;
        var vip = player.Part<Vip>();
        vip.Points = Math.Min(last.RequirePoint, vip.Points + gives.VipPointAmount * amount);
        Realm.Stats.Refresh(player);
        return result;
    }
}
