using DataCenter;
using R3;
using BuiltInRow = DataCenter.UIPopupBuiltIn.DataNode;

namespace Verdanth;

/// <summary>A window that can be shown before the design data and the game's managers are there; see BuiltInUIManager.</summary>
public class UIBuiltInPopupBase : UIWindowBase
{
    public BuiltInRow? BuiltInPopupNode { get; private set; }

    public void Initialize(BuiltInRow row)
    {
        BuiltInPopupNode = row;
        Initialize(
            StringTable.GetBuiltInUIString("UIPopupTitle_" + row.Id),
            StringTable.GetBuiltInUIString("UIPopupText_" + row.Id),
            row.IsCloseButton
        );
        for (var i = 0; i < Buttons.Length; i++)
        {
            var text = row.ButtonInfoList.ElementAtOrDefault(i)?.ButtonText;
            Buttons[i]?.Button.SetActiveSafe(text is not null);
            if (!string.IsNullOrEmpty(text))
                Buttons[i]?.SetText(StringTable.GetBuiltInUIString(text));
        }
        BuiltInUIManager.Instance.OnPopupCloseSubject.Subscribe(_disposables, OnOtherPopupClose);
    }

    /// <summary>Sets what the buttons do before the popup closes.</summary>
    public void SubscribeButtonEvents(
        Action<UIBuiltInPopupBase>? button1 = null,
        Action<UIBuiltInPopupBase>? button2 = null,
        Action<UIBuiltInPopupBase>? button3 = null
    ) =>
        SetActions(
            button1 is null ? null : () => button1(this),
            button2 is null ? null : () => button2(this),
            button3 is null ? null : () => button3(this)
        );

    public void OnOtherPopupClose(UIBuiltInPopupBase popup)
    {
        if (popup != this && BuiltInPopupNode?.ClosePopupInfoNode is { } chained && chained.Id == popup.BuiltInPopupNode?.Id)
            Close();
    }

    private protected override void GiveHoldsBack()
    {
        if (!IsExiting)
            BuiltInUIManager.Instance.OnPopupCloseSubject.OnNext(this);
    }

    // Does nothing: this early there is no main screen to be shown again.
    protected override void SceneShow() { }

    protected override void DestroyWidget()
    {
        if (!IsExiting)
            BuiltInUIManager.Instance.DestroyWidget(this);
    }
}
