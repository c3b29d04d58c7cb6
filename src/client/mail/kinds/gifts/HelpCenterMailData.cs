using DataCenter;

namespace Verdanth;

/// <summary>The mail that tells of an answer from the help centre.</summary>
public sealed class HelpCenterMailData : MailData<KelvarAnswerMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("HelpCenterResponse");
    }
}
