using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The load of a carriage that has turned back.</summary>
public sealed class UIMailContentAssistFailBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList _icons = null!;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<AssistFailMailSchema>(EMailCommonPropertyID.SummaryData, assist => _icons.ShowCurrencies(assist.currencies));
    }
}
