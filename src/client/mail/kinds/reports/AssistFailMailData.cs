using DataCenter;

namespace Verdanth;

/// <summary>The mail about a carriage with goods, or a troop that was to help an ally, that has turned back.</summary>
public sealed class AssistFailMailData : MailData<AssistFailMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        Bind(EMailCommonPropertyID.FirstTitle, static () => MailTexts.Title("AssistFail"));
        Bind(EMailCommonPropertyID.SecondTitle, static () => MailTexts.Summary("AssistFail"));
    }

    protected override void OnSummary(AssistFailMailSchema summary) => BindBody("AssistFail", summary.targetName);
}
