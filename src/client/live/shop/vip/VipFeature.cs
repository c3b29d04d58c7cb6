/*
 * Routes the server's VIP messages into the shared `VipInfo`, which derives the level from the
 * total points.
 */
using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The player's VIP points and level.</summary>
internal sealed class VipFeature : GameFeature
{
    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    protected override void Bind()
    {
        // Unlike the two handlers below, this one leaves `VipLevelUp` false even when the level
        // rises.
        On<SC_VIP_DATA>(message => Vip.UpdateVipData(message));
        On<SC_VIP_POINT_ITEM_USE>(message => Vip.UpdatePointByItem(message.result, message.accumulatedVipPoint));
        On<SC_VIP_GOODS_BUY_AND_USE>(message => Vip.UpdatePointByItem(message.result, message.accumulatedVipPoint));
    }
}
