using DataCenter;
using Engine;
using R3;
using ButtonRow = DataCenter.UIPopup.ButtonInfoNode;
using PopupRow = DataCenter.UIPopup.DataNode;

namespace Verdanth;

/// The base of every window that is opened by the id of its row in UIPopup. Title, text, buttons and what the window hides come from there; a feature's popup derives from this and fills the rest in HandleInitialize.
public class UIPopupBase : UIBase
{
    private const string LOCK_ZOOM_REASON = "OpenedUIPopup";

    /// One of the buttons that the popup's row speaks of.
    [Inline]
    public sealed class ButtonInfo
    {
        public UIORVEKButton? Button;
        public Label? Text;
        public Action<UIPopupBase>? Action;
    }

    protected UIORVEKButton? _closeBtn, _noBtn;
    protected Label? _titleText, _descText;
    protected ButtonInfo? _button1, _button2, _button3;
    private Canvas? _popupCanvas;
    private IDisposable? _zoomLock;

    /// Stand for the texts of the row when they are not empty. Set them before the popup has its row: in the opener's action.
    public string OverrideTitle = "", OverrideDesc = "";

    /// The map's camera cannot zoom while this is open.
    public bool LockCameraZoom = true;

    public PopupRow? PopupNode { get; private set; }

    /// The row arrives just before the popup opens.
    public void Initialize(PopupRow row)
    {
        PopupNode = row;
        Initialize(
            OverrideTitle.Length > 0 ? OverrideTitle : StringTable.GetUIPopupTitleString(row.Id),
            OverrideDesc.Length > 0 ? OverrideDesc : StringTable.GetUIPopupTextString(row.Id));
        _closeBtn.SetActiveSafe(row.IsCloseButton);
        ButtonInfo?[] buttons = [_button1, _button2, _button3];
        for (var i = 0; i < buttons.Length; i++) InitializeButton(buttons[i], row.ButtonInfoList.ElementAtOrDefault(i));
        UIManager.Instance.OnPopupCloseSubject.Subscribe(_disposables, OnOtherPopupClose);
        _popupCanvas = Find<Canvas>();
    }

    public void Initialize(string? title, string? desc)
    {
        _titleText.SetTextSafe(title);
        _descText.SetTextSafe(desc);
    }

    /// What the buttons do before the popup closes. A missing action leaves the button as one that only closes.
    public void SubscribeButtonEvents(Action<UIPopupBase>? button1 = null, Action<UIPopupBase>? button2 = null, Action<UIPopupBase>? button3 = null)
    {
        if (_button1 is not null) _button1.Action = button1;
        if (_button2 is not null) _button2.Action = button2;
        if (_button3 is not null) _button3.Action = button3;
    }

    public virtual void OnButton1Clicked() => OnButtonClicked(_button1);
    public virtual void OnButton2Clicked() => OnButtonClicked(_button2);
    public virtual void OnButton3Clicked() => OnButtonClicked(_button3);
    public virtual void OnCloseClicked() => Close();

    /// Closes with the popup that its row names.
    public void OnOtherPopupClose(UIPopupBase popup)
    {
        if (popup != this && PopupNode?.ClosePopupInfoNode is { } chained && chained.Id == popup.PopupNode?.Id) Close();
    }

    public override string GetTutorialPopupId() => PopupNode?.Id ?? "";

    /// Hidden behind another popup it goes on living: only its canvas is off.
    public override void Show() => _popupCanvas.SetEnabledSafe(true);

    public override void Hide() => _popupCanvas.SetEnabledSafe(false);

    public override bool NavigationBack()
    {
        Close();
        return true;
    }

    public override void OnReturn()
    {
        base.OnReturn();
        OverrideTitle = OverrideDesc = "";
        SubscribeButtonEvents();
        Show();
    }

    protected virtual void InitializeButton(ButtonInfo? button, ButtonRow? row)
    {
        if (button is null || row is null) return;
        if (row.ButtonColor.Length > 0) button.Button.OrNull()?.SetColor(row.ButtonColor);
        if (row.ButtonText.Length > 0) button.Text.SetTextSafe(StringTable.GetUIString(row.ButtonText));
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _closeBtn.OrNull()?.OnClick.Listen(_subscriptions, OnCloseClicked);
        _noBtn.OrNull()?.OnClick.Listen(_subscriptions, () => Close());
        _button1?.Button.OrNull()?.OnClick.Listen(_subscriptions, OnButton1Clicked);
        _button2?.Button.OrNull()?.OnClick.Listen(_subscriptions, OnButton2Clicked);
        _button3?.Button.OrNull()?.OnClick.Listen(_subscriptions, OnButton3Clicked);
    }

    private protected override void TakeHolds()
    {
        if (LockCameraZoom) _zoomLock ??= CameraManager.Instance.ZoomLocks.Take(Life, LOCK_ZOOM_REASON);
    }

    private protected override void GiveHoldsBack()
    {
        _zoomLock?.Dispose();
        _zoomLock = null;
        UIManager.Instance?.OnPopupCloseSubject.OnNext(this);
    }

    private void OnButtonClicked(ButtonInfo? button)
    {
        if (IsClosingOrClosed) return;
        Guard(() => button?.Action?.Invoke(this));
        Close();
    }
}
