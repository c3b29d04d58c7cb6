namespace Realm;

/// <summary>Handles orders that fail or are replaced: returns the action points, and tells the owner by mail.</summary>
internal sealed partial class Marches
{
    /// <summary>Replaces the troop's order, or removes it when `order` is null. The old order's action points are returned.</summary>
    public void ReplaceOrder(March march, AttackOrder? order)
    {
        var former = march.Order;
        march.Order = order;
        if (former is not { ActionPoints: > 0 } || march.Owner is not { } owner)
            return;
        realm.Wallet.Refund(owner, [StuffData.Of(EPointType.ActionPoint, former.ActionPoints)]);
        var notice = new ActionPointReturnMailSchema { useReason = former.Reason, amount = former.ActionPoints };
        realm.Mail.Send(owner, EMailCategory.Report, EMailContentsType.ActionPointReturn, notice);
    }

    // Sends the troop home because its target can no longer be helped or attacked, and tells its owner by mail.
    private void TurnBack(March march)
    {
        if (march is { Owner: { } helper, Errand: { IsFriendly: true } errand })
        {
            var refusal = new AssistFailMailSchema { targetName = errand.HolderName };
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
