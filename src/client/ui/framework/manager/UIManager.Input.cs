using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>Handles Escape, blocks the input, and finds where things lie on the screen.</summary>
public sealed partial class UIManager
{
    public enum EAnchorPreset
    {
        LeftTop,
        LeftMiddle,
        LeftBottom,
        CenterTop,
        CenterMiddle,
        CenterBottom,
        RightTop,
        RightMiddle,
        RightBottom,
    }

    private InputBlockUI? _inputBlockUI;

    public Vector2 ScreenSize => Screen.Size / RootCanvas.Scale;

    // Closes passing messages. Then the same press also closes an open tooltip, or else goes to the interface on top.
    private void OnEscape()
    {
        UIToastManager.Instance.ClosePassing();
        if (UITooltip.IsAnyOpen && !ForcedTutorialManager.IsLeading)
            UITooltip.CloseAllTooltip();
        else
            OnNavigationBack();
    }

    private void OnKey(Key key)
    {
        var isFree = _inputBlockUI.OrNull()?.IsBlocked.CurrentValue != true && !ForcedTutorialManager.IsLeading;
        if (key is Key.Enter or Key.PadEnter && isFree)
            GetLastOpenedPopup()?.Agree();
    }

    /// <summary>Lets the topmost interface handle Escape first. Returns true when anything has handled it.</summary>
    public bool OnNavigationBack()
    {
        if (TutorialManager.ForcesScreen)
        {
            ForcedTutorialManager.AndroidBack();
            return true;
        }
        if (_openedTutorialUI.OrNull() is { IsActive: true } speech)
            return speech.NavigationBack();
        var touches = FieldObjectTouchManager.Instance;
        if (touches.GiveUpDrag())
            return true;
        if (UIToastManager.Instance.NavigationBack())
            return true;
        if (GetLastOpenedUI<UIWidget>()?.NavigationBack() == true)
            return true;
        if (GetLastOpenedPopup() is { } popup)
            return popup.NavigationBack();
        if (GetLastOpenedUI<UILayerPopupBase>() is { } panel)
            return panel.NavigationBack();
        if (touches.NavigationBack())
            return true;
        if (UISceneManager.Instance.CurrentUIScene.OrNull() is not { } scene || !scene.NavigationBack())
            return false;
        scene.Back();
        return true;
    }

    /// <summary>
    /// Blocks all input until the returned token is disposed. Whoever waits for something that may never come binds the token to a
    /// lifetime, too.
    /// </summary>
    public IDisposable BlockInput(InputBlockUI.EStyle style, string reason = "") =>
        _inputBlockUI.OrNull()?.Block(style, reason) ?? Disposable.Empty;

    /// <summary>Whether input is blocked: emits the present state first, then each change.</summary>
    public Observable<bool> IsInputBlocked => _inputBlockUI.OrNull()?.IsBlocked ?? Observable.Return(false);

    /// <summary>The reasons of all present blocks of the input.</summary>
    public IEnumerable<string> InputBlockReasons => _inputBlockUI.OrNull()?.Reasons ?? [];

    /// <summary>Ends the newest block. For a block whose token is lost.</summary>
    [Listed]
    public void ReleaseInput() => _inputBlockUI.OrNull()?.Release();

    public void ReleaseAllInput() => _inputBlockUI.OrNull()?.RelaseAll();

    /// <summary>Converts a position from screen pixels to canvas units, both from the screen's lower left corner.</summary>
    public Vector2 UIWorldPositionToScreenPoint(Vector2 position) => position / RootCanvas.Scale;

    /// <summary>Returns where a position on the map is seen, in canvas units from the screen's lower left corner.</summary>
    public Vector2 GameWorldPositionToScreenPoint(Vector3 position) => (Lens.Main?.ToScreen(position) ?? default) / RootCanvas.Scale;

    public Vector2 GameWorldPositionToScreenPoint(float x, float y, float z = 0) => GameWorldPositionToScreenPoint(new Vector3(x, y, z));

    [Listed]
    public bool TryRaycastForUI(Vector2 screenPoint, out Hit hit)
    {
        var first = Hits.First(screenPoint);
        hit = first.GetValueOrDefault();
        return first is not null;
    }

    [Listed]
    public bool TryRaycastAllForUI(Vector2 screenPoint, out Hit[] hits)
    {
        var all = new List<Hit>();
        Hits.All(screenPoint, all);
        hits = [.. all];
        return hits.Length > 0;
    }
}
