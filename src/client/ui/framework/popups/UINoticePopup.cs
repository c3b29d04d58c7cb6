namespace Verdanth;

/// A title, a text and as many buttons as its row has: serves every notice and question without a screen of its own.
public class UINoticePopup : UIPopupBase
{
    protected override void InitializeButton(ButtonInfo? button, DataCenter.UIPopup.ButtonInfoNode? row)
    {
        base.InitializeButton(button, row);
        button?.Button.SetActiveSafe(row is not null);
    }
}
