namespace Verdanth;

/// <summary>
/// Hides the current scene's interface while something covers it. Each caller names a reason, and the interface is shown again when no
/// reason is left.
/// </summary>
public sealed partial class UISceneManager
{
    private const string ANIM_UIHUDoff = "UIHUDoff";
    private const string ANIM_UIHUDon = "UIHUDon";

    private bool _isHUDHided,
        _isRefresh;

    /// <summary>For each reason, how many callers hide the interface.</summary>
    public Dictionary<string, int> HideSceneReason { get; } = [];

    public void HideCurrentUIScene(string reason)
    {
        HideSceneReason[reason] = HideSceneReason.GetValueOrDefault(reason) + 1;
        Refresh();
    }

    public void ShowCurrentUIScene(string reason)
    {
        if (!HideSceneReason.TryGetValue(reason, out var count))
            return;
        if (count > 1)
            HideSceneReason[reason] = count - 1;
        else
            HideSceneReason.Remove(reason);
        if (!IsHideScene())
            Refresh();
    }

    public bool IsContainsHideSceneReason(string reason) => HideSceneReason.ContainsKey(reason);

    public bool IsHideScene() => HideSceneReason.Count > 0;

    // Reasons to hide the interface stay when the scene changes, but the new interface starts visible and must be hidden again.
    private void RefreshNewScene()
    {
        _isHUDHided = false;
        if (IsHideScene())
            Refresh();
    }

    // Shows or hides the interface at the end of the frame, so only once when several popups open and close in it.
    private void Refresh()
    {
        if (_isRefresh)
            return;
        _isRefresh = true;
        FrameLoop.AtEnd(() =>
        {
            _isRefresh = false;
            if (!IsDead && CurrentUIScene is { } scene)
                Show(scene, !IsHideScene());
        });
    }

    private void Show(UIScene scene, bool isShown)
    {
        if (scene.Node?.IsSceneHide == true)
        {
            if (scene.Find<Canvas>() is { } canvas)
                canvas.Enabled = isShown;
            else
                scene.Owner.Active = isShown;
            return;
        }
        if (isShown != _isHUDHided)
            return;
        _isHUDHided = !isShown;
        scene.StopPlayingAnim();
        scene.PlayAnim(isShown ? ANIM_UIHUDon : ANIM_UIHUDoff).Forget();
    }
}
