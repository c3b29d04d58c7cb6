using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// <summary>The way back, blocked fingers, and where things lie on the screen.</summary>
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

    // A message that passes by goes first, but the press goes on to what the player means: an explanation, or else what lies below.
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

    /// <summary>Asks what lies on top first. True when somebody answered.</summary>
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
    /// Keeps fingers off until the token is disposed. What waits for something that may never come binds it to a lifetime too.
    /// </summary>
    public IDisposable BlockInput(InputBlockUI.EStyle style, string reason = "") =>
        _inputBlockUI.OrNull()?.Block(style, reason) ?? Disposable.Empty;

    /// <summary>Tells the present state first.</summary>
    public Observable<bool> IsInputBlocked => _inputBlockUI.OrNull()?.IsBlocked ?? Observable.Return(false);

    /// <summary>Why fingers are kept off now.</summary>
    public IEnumerable<string> InputBlockReasons => _inputBlockUI.OrNull()?.Reasons ?? [];

    /// <summary>Ends the youngest block whose token is lost.</summary>
    [Listed]
    public void ReleaseInput() => _inputBlockUI.OrNull()?.Release();

    public void ReleaseAllInput() => _inputBlockUI.OrNull()?.RelaseAll();

    /// <summary>A point of the interface's world, which is the screen, in canvas units from the lower left corner.</summary>
    public Vector2 UIWorldPositionToScreenPoint(Vector2 position) => position / RootCanvas.Scale;

    /// <summary>Where a point of the map is seen, in canvas units from the lower left corner.</summary>
    public Vector2 GameWorldPositionToScreenPoint(Vector3 position) => (Lens.Main?.ToScreen(position) ?? default) / RootCanvas.Scale;

    public Vector2 GameWorldPositionToScreenPoint(float x, float y, float z = 0) => GameWorldPositionToScreenPoint(new Vector3(x, y, z));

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
