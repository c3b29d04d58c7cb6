using DataCenter;

namespace Verdanth;

/// <summary>The mail about action points that the player got back when an attack or a rally was called off.</summary>
public sealed class ActionPointReturnMailData : MailData<ActionPointReturnMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("ReturnAP");
    }

    protected override void OnSummary(ActionPointReturnMailSchema summary)
    {
        BindSecondTitle($"ReturnAP_Cancel{summary.useReason}");
        BindBody($"ReturnAP_Cancel{summary.useReason}", summary.amount);
    }
}
