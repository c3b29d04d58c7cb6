namespace Realm;

/// <summary>
/// Gives action points beyond those that grow by themselves: one free claim a day, and purchases that cost more each time until the day is
/// over.
/// </summary>
internal sealed class ActionPointFeature : Feature
{
    private WalletFeature Wallet => Realm.Wallet;

    protected override void Begin() =>
        On<CS_ACTION_POINT_BUY>(
            (player, message) => player.Send(new SC_ACTION_POINT_BUY { result = message.isFree ? Claim(player) : Buy(player) })
        );

    // Gives the day's free action points, up to the number to which they grow by themselves. At that number the claim is refused, and can
    // be made later.
    private EResultCS Claim(Player player)
    {
        var room = Wallet.MostPoints(player, EPointType.ActionPoint) - Wallet.Amount(player, StuffData.Of(EPointType.ActionPoint, 0));
        if (room <= 0)
            return EResultCS.FailedNotMakeableStuff;
        if (Wallet.Pay(player, [StuffData.Of(EPointType.ActionPointFreeChargeCount, 1)]) != EResultCS.Success)
            return EResultCS.FailedInsufficientPoint;
        var offered = Realm.Tables.PointInfo.GetDataNode(EPointType.ActionPointFreeChargeCount)!.AddCount;
        Wallet.Give(player, [StuffData.Of(EPointType.ActionPoint, Math.Min(room, offered))]);
        return EResultCS.Success;
    }

    private EResultCS Buy(Player player)
    {
        var row = Realm.Tables.PointInfo.GetDataNode(EPointType.ActionPointBuy)!;
        var earlier = Wallet.Amount(player, StuffData.Of(EPointType.ActionPointBuy, 0)) - 1;
        var result = Wallet.PayGems(player, row.PriceAfter(earlier));
        if (result != EResultCS.Success)
            return result;
        Wallet.Refund(player, [StuffData.Of(EPointType.ActionPointBuy, 1)]);
        Wallet.Give(player, [StuffData.Of(EPointType.ActionPoint, row.AddCount)]);
        return result;
    }
}
