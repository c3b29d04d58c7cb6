using Engine;

namespace Verdanth;

/// <summary>Whoever covers the scene's interface hides it for a reason of its own; it is back when the last reason is gone.</summary>
public sealed partial class UISceneManager
{
    private const string ANIM_UIHUDoff = "UIHUDoff";
    private const string ANIM_UIHUDon = "UIHUDon";

    private bool _isHUDHided,
        _isRefresh;

    /// <summary>How often each reason holds.</summary>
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

    // The reasons outlive a change of scene, but the new interface comes unhidden.
    private void RefreshNewScene()
    {
        _isHUDHided = false;
        if (IsHideScene())
            Refresh();
    }

    // At most once a frame, however many popups came and went in it.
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
