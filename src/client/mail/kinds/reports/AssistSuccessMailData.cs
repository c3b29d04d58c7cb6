using DataCenter;

namespace Verdanth;

/// <summary>
/// The mail about a carriage with goods that has arrived. The sender reads the receiver's name in it, and the receiver the sender's.
/// </summary>
public sealed class AssistSuccessMailData : MailData<AssistSuccessMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        Bind(EMailCommonPropertyID.FirstTitle, static () => MailTexts.Title("AssistSuccess"));
    }

    protected override void OnSummary(AssistSuccessMailSchema summary)
    {
        if (summary.targetName.Length > 0)
            Bind(EMailCommonPropertyID.SecondTitle, () => MailTexts.Summary("AssistSuccessSender", summary.targetName));
        else if (summary.assistOwnerName.Length > 0)
            Bind(EMailCommonPropertyID.SecondTitle, () => MailTexts.Summary("AssistSuccessReceiver", summary.assistOwnerName));
    }
}
