using NetworkMessage;

namespace Realm;

/// <summary>Attacks that never come to a fight: their action points are returned, and the owner is told by mail.</summary>
internal sealed partial class Marches
{
    /// <summary>The troop follows another order from now on, or with null none.</summary>
    public void ReplaceOrder(March march, AttackOrder? order)
    {
        var former = march.Order;
        march.Order = order;
        if (former is not { ActionPoints: > 0 } || march.Owner is not { } owner)
            return;
        realm.Wallet.Refund(owner, [realm.ToStuff(EStuffType.Point, nameof(EPointType.ActionPoint), former.ActionPoints)!]);
        var notice = new ActionPointReturnMailSchema { useReason = former.Reason, amount = former.ActionPoints };
        realm.Mail.Send(owner, EMailCategory.Report, EMailContentsType.ActionPointReturn, notice);
    }

    // The troop has arrived, and there is nothing for it to do.
    private void TurnBack(March march, Player owner)
    {
        if (march.Order is { FoeName.Length: > 0 } order)
        {
            var report = new FailReportAttackSchema { targetName = order.FoeName };
            realm.Mail.Send(owner, EMailCategory.Report, EMailContentsType.FailReportAttack, report);
        }
        GoHome(march);
    }
}
