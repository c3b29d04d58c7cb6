/*
 * Shows the delivered goods to both sides from one schema. No field states the side, so
 * `SetAssist` infers it from which name is filled in.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A carriage with goods that has arrived, as its sender or its receiver sees it.</summary>
public sealed class UIMailContentAssistSuccessItemBase : UIStackableMailItemBase
{
    [Required]
    private UIBaseItemList _icons;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<AssistSuccessMailSchema>(EMailCommonPropertyID.SummaryData, SetAssist);
    }

    private void SetAssist(AssistSuccessMailSchema assist)
    {
        // A target name marks the sender's mail and takes precedence if both names are present.
        // With neither name the title and description are empty, but the goods are still listed.
        var isSender = assist.targetName.Length > 0;
        var isReceiver = !isSender && assist.assistOwnerName.Length > 0;
        if (isSender)
            ListTitle.SetTextSafe(StringUtil.FormatUI("Mail_AssistSuccess_Sender", Markup.Literal(assist.targetName)));
        else
            ListTitle.SetTextSafe(
                isReceiver ? StringUtil.FormatUI("Mail_AssistSuccess_Receiver", Markup.Literal(assist.assistOwnerName)) : ""
            );
        ListDescription.SetTextSafe(isSender ? StringUtil.FormatUI("Mail_AssistSuccess_TaxRate", assist.taxRate) : "");
        _icons.ShowCurrencies(assist.currencies);
    }
}
