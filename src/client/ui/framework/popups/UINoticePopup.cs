namespace Verdanth;

/// <summary>A title, a text and the buttons from the table UIPopup: serves every notice and question without a screen of its own.</summary>
public class UINoticePopup : UIPopupBase
{
    // The character who brings the notice: `_grave` when the first button is red, since it destroys something, else `_calm`.
    private SceneObject? _calm,
        _grave;

    /// <summary>
    /// Closes the notice. If its only button is the only way on, such as connecting again, Escape does the same as the button.
    /// </summary>
    public override bool NavigationBack()
    {
        if (PopupNode is { IsCloseButton: false, ButtonInfoList.Length: 1 })
            OnButton1Clicked();
        return base.NavigationBack();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var isGrave = PopupNode?.ButtonInfoList.FirstOrDefault()?.ButtonColor == "Red";
        _calm.SetActiveSafe(!isGrave);
        _grave.SetActiveSafe(isGrave);
    }

    protected override void InitializeButton(ButtonInfo? button, DataCenter.UIPopup.ButtonInfoNode? row)
    {
        base.InitializeButton(button, row);
        button?.Button.SetActiveSafe(row is not null);
    }
}
