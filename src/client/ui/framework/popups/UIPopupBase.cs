using DataCenter;
using R3;
using ButtonRow = DataCenter.UIPopup.ButtonInfoNode;
using PopupRow = DataCenter.UIPopup.DataNode;

namespace Verdanth;

/// <summary>
/// The base of every window that is opened by the id of its row in the table UIPopup. The row sets the title, the text, the buttons and
/// what the window hides. A feature's popup derives from this class and fills the rest in HandleInitialize.
/// </summary>
public class UIPopupBase : UIWindowBase
{
    private const string LOCK_ZOOM_REASON = "OpenedUIPopup";

    private Canvas? _popupCanvas;
    private IDisposable? _zoomLock;

    /// <summary>The map's camera cannot zoom while this is open.</summary>
    public bool LockCameraZoom = true;

    public PopupRow? PopupNode { get; private set; }

    /// <summary>Takes the popup's row, just before the popup opens.</summary>
    public void Initialize(PopupRow row)
    {
        PopupNode = row;
        Initialize(StringTable.GetUIPopupTitleString(row.Id), StringTable.GetUIPopupTextString(row.Id), row.IsCloseButton);
        for (var i = 0; i < Buttons.Length; i++)
            InitializeButton(Buttons[i], row.ButtonInfoList.ElementAtOrDefault(i));
        UIManager.Instance.OnPopupCloseSubject.Subscribe(_disposables, OnOtherPopupClose);
        _popupCanvas = Find<Canvas>();
    }

    /// <summary>Sets what the buttons do before the popup closes. A button without an action only closes it.</summary>
    public void SubscribeButtonEvents(
        Action<UIPopupBase>? button1 = null,
        Action<UIPopupBase>? button2 = null,
        Action<UIPopupBase>? button3 = null
    ) =>
        SetActions(
            button1 is null ? null : () => button1(this),
            button2 is null ? null : () => button2(this),
            button3 is null ? null : () => button3(this)
        );

    /// <summary>Closes this popup when the one that its row names closes.</summary>
    public void OnOtherPopupClose(UIPopupBase popup)
    {
        if (popup != this && PopupNode?.ClosePopupInfoNode is { } chained && chained.Id == popup.PopupNode?.Id)
            Close();
    }

    public override string GetTutorialPopupId() => PopupNode?.Id ?? "";

    /// <summary>Shows the popup again. `Hide` only switches off its canvas, and the popup goes on working.</summary>
    public override void Show() => _popupCanvas.SetEnabledSafe(true);

    public override void Hide() => _popupCanvas.SetEnabledSafe(false);

    /// <summary>Goes back one page, or closes the window on its first page.</summary>
    public override bool NavigationBack()
    {
        if (!StepBack())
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

    /// <summary>Presses the first button of a question. Called when the player presses Enter.</summary>
    internal void Agree()
    {
        if (State != EState.Opened || _button1?.Button.OrNull() is not { State: EUIButtonState.Normal, IsActive: true } button)
            return;
        SoundEventContainer.OnButtonClicked(button.State, button.SoundId);
        OnButton1Clicked();
    }

    /// <summary>Sets the button's colour and text from its row. Without a row the button stays as the template has it.</summary>
    protected virtual void InitializeButton(ButtonInfo? button, ButtonRow? row)
    {
        if (button is null || row is null)
            return;
        if (!string.IsNullOrEmpty(row.ButtonColor))
            button.Button.OrNull()?.SetColor(row.ButtonColor);
        if (!string.IsNullOrEmpty(row.ButtonText))
            button.SetText(StringTable.GetUIString(row.ButtonText));
    }

    private protected override void TakeHolds()
    {
        if (LockCameraZoom)
            _zoomLock ??= CameraManager.Instance.ZoomLocks.Take(Life, LOCK_ZOOM_REASON);
    }

    private protected override void GiveHoldsBack()
    {
        _zoomLock?.Dispose();
        _zoomLock = null;
        UIManager.Instance.OnPopupCloseSubject.OnNext(this);
    }
}

/// <summary>A popup whose children have canvases of their own; all of them are hidden together.</summary>
[Listed]
public class UIMultiCanvasPopup : UIPopupBase;
