using NetworkMessage;

namespace Realm;

/// <summary>Orders that nothing comes of: the action points are returned, and the owner is told by mail.</summary>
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

    // There is nothing for the troop to do at its target any more.
    private void TurnBack(March march)
    {
        if (march is { Owner: { } helper, Errand: { IsFriendly: true } errand })
        {
            var refusal = new AssistFailMailSchema { targetName = errand.HolderName, currencies = [] };
            realm.Mail.Send(helper, EMailCategory.Report, EMailContentsType.AssistFail, refusal);
        }
        else if (march is { Owner: { } attacker, Order: { FoeName.Length: > 0 } order })
        {
            var report = new FailReportAttackSchema { targetName = order.FoeName };
            realm.Mail.Send(attacker, EMailCategory.Report, EMailContentsType.FailReportAttack, report);
        }
        GoHome(march);
    }
}
