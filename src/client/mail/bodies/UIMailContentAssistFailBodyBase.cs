using DataCenter;

namespace Verdanth;

/// <summary>The body of the mail about a carriage that has turned back, with the goods on it.</summary>
public sealed class UIMailContentAssistFailBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList _icons;

    [Required]
    private SceneObject _card;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<AssistFailMailSchema>(
            EMailCommonPropertyID.SummaryData,
            assist =>
            {
                _icons.ShowCurrencies(assist.currencies);
                _card.Active = assist.currencies.Count > 0;
            }
        );
    }
}
