using NetworkMessage;

namespace Realm;

/// <summary>Action points beyond those that grow: one free claim a day, and purchases that get dearer until the day is over.</summary>
internal sealed class ActionPointFeature : Feature
{
    private WalletFeature Wallet => Realm.Feature<WalletFeature>();

    protected override void Begin() =>
        On<CS_ACTION_POINT_BUY>(
            (player, message) => player.Send(new SC_ACTION_POINT_BUY { result = message.isFree ? Claim(player) : Buy(player) })
        );

    public override void Create(Player player) => NewDay(player);

    // One claim is left, and the next purchase is the first.
    public override void NewDay(Player player)
    {
        foreach (var counter in new[] { EPointType.ActionPointFreeChargeCount, EPointType.ActionPointBuy })
        {
            var point = player.Part<Wallet>().Points[counter];
            (point.amount, point.lastChargeTime) = (1, Realm.Now.UtcDateTime);
            player.Send(new SC_CHANGE_POINT_DATA { updated = [point] });
        }
    }

    private static StuffData Points(EPointType type, long amount) =>
        new()
        {
            type = EStuffType.Point,
            templateId = (int)type,
            amount = amount,
        };

    // The free claim stops at the most that grows by itself.
    private EResultCS Claim(Player player)
    {
        if (Wallet.Pay(player, [Points(EPointType.ActionPointFreeChargeCount, 1)]) != EResultCS.Success)
            return EResultCS.FailedInsufficientPoint;
        var room = Wallet.MostPoints(player, EPointType.ActionPoint) - Wallet.Amount(player, Points(EPointType.ActionPoint, 0));
        var offered = Realm.Tables.PointInfo.GetDataNode(EPointType.ActionPointFreeChargeCount)!.AddCount;
        Wallet.Give(player, [Points(EPointType.ActionPoint, Math.Clamp(room, 0, offered))]);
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
