using Engine;

namespace Verdanth;

/// <summary>A title, a text and as many buttons as its row has: serves every notice and question without a screen of its own.</summary>
public class UINoticePopup : UIPopupBase
{
    // Who brings it: the second where the first button destroys something.
    private SceneObject? _calm,
        _grave;

    /// <summary>Where there is only one way out, such as connecting again, this takes it too: without it nothing would go on.</summary>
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
