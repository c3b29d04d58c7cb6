/*
 * Keeps a stored state and two buttons in step: `SetOpen` records the state and shows the matching
 * button, and a click on either goes through `OnClickButton` to the listeners of
 * `OnClickedButton`.
 */
namespace Verdanth;

/// <summary>A chest that is shown closed or open, each with a button of its own.</summary>
public class UIRewardBoxBase : UIWidget
{
    public enum ERewardBoxState
    {
        Opened,
        Closed,
    }

    private UIORVEKButton? _btnClosed,
        _btnOpend;

    /// <summary>
    /// Starts as `Closed`, but the buttons' visibility is only matched to it once `SetOpen` runs.
    /// </summary>
    public ERewardBoxState BoxState { get; private set; } = ERewardBoxState.Closed;

    public ListenerObserver<ERewardBoxState, EUIButtonState, UIORVEKButton> OnClickedButton { get; } = new();

    public void SetOpen(bool isOpened)
    {
        BoxState = isOpened ? ERewardBoxState.Opened : ERewardBoxState.Closed;
        _btnOpend.SetActiveSafe(isOpened);
        _btnClosed.SetActiveSafe(!isOpened);
    }

    [Listed]
    public void SetButtonState(EUIButtonState state)
    {
        _btnOpend.SetStateSafe(state);
        _btnClosed.SetStateSafe(state);
    }

    protected virtual void OnClickButton()
    {
        // Picks the button by `BoxState`, not by which one was pressed. If it is null or dead,
        // nothing is raised.
        if ((BoxState == ERewardBoxState.Opened ? _btnOpend : _btnClosed) is { IsDead: false } button)
            OnClickedButton.Invoke(BoxState, button.State, button);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnOpend.OrNull()?.OnClick.Listen(_disposables, OnClickButton);
        _btnClosed.OrNull()?.OnClick.Listen(_disposables, OnClickButton);
    }
}
