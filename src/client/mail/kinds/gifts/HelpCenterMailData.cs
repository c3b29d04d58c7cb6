using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The help centre has answered.</summary>
public sealed class HelpCenterMailData : MailData<KelvarAnswerMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("HelpCenterResponse");
    }
}
