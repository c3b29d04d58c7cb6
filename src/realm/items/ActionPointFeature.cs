using NetworkMessage;

namespace Realm;

/// <summary>Action points beyond those that grow: one free claim a day, and purchases that get dearer until the day is over.</summary>
internal sealed class ActionPointFeature : Feature
{
    private WalletFeature Wallet => Realm.Wallet;

    protected override void Begin() =>
        On<CS_ACTION_POINT_BUY>(
            (player, message) => player.Send(new SC_ACTION_POINT_BUY { result = message.isFree ? Claim(player) : Buy(player) })
        );

    private static StuffData Points(EPointType type, long amount) => StuffData.Of(EStuffType.Point, (int)type, amount);

    // The free claim stops at the most that grows by itself, and waits while there is no room at all.
    private EResultCS Claim(Player player)
    {
        var room = Wallet.MostPoints(player, EPointType.ActionPoint) - Wallet.Amount(player, Points(EPointType.ActionPoint, 0));
        if (room <= 0)
            return EResultCS.FailedNotMakeableStuff;
        if (Wallet.Pay(player, [Points(EPointType.ActionPointFreeChargeCount, 1)]) != EResultCS.Success)
            return EResultCS.FailedInsufficientPoint;
        var offered = Realm.Tables.PointInfo.GetDataNode(EPointType.ActionPointFreeChargeCount)!.AddCount;
        Wallet.Give(player, [Points(EPointType.ActionPoint, Math.Min(room, offered))]);
        return EResultCS.Success;
    }

    private EResultCS Buy(Player player)
    {
        var row = Realm.Tables.PointInfo.GetDataNode(EPointType.ActionPointBuy)!;
        var earlier = Wallet.Amount(player, Points(EPointType.ActionPointBuy, 0)) - 1;
        var result = Wallet.PayGems(player, (row.StuffAmount ?? 0) + (row.IncreaseAmount ?? 0) * earlier);
        if (result != EResultCS.Success)
            return result;
        Wallet.Refund(player, [Points(EPointType.ActionPointBuy, 1)]);
        Wallet.Give(player, [Points(EPointType.ActionPoint, row.AddCount)]);
        return result;
    }
}
