/*
 * Counts requests to hide the full-screen interface per reason, so that it counts as hidden until
 * every reason is withdrawn.
 */
using Engine;

namespace Verdanth;

/// The full-screen interface that lies behind all popups.
public sealed partial class UISceneManager : ComponentSingleton<UISceneManager>
{
    /// <summary>
    /// Holds no count below 1, so a key's presence alone means hidden.
    /// </summary>
    private readonly Dictionary<string, int> _hideSceneReason = [];

    public UIScene? CurrentUIScene { get; private set; }

    public void HideCurrentUIScene(string reason) => _hideSceneReason[reason] = _hideSceneReason.GetValueOrDefault(reason) + 1;

    /// <summary>
    /// Undoes one hide: after two with the same reason, the first call lowers 2 to 1 and the second
    /// removes the key. An unknown reason changes nothing.
    /// </summary>
    public void ShowCurrentUIScene(string reason)
    {
        if (_hideSceneReason.TryGetValue(reason, out var count) && count > 1) _hideSceneReason[reason] = count - 1;
        else _hideSceneReason.Remove(reason);
    }

    public bool IsContainsHideSceneReason(string reason) => _hideSceneReason.ContainsKey(reason);

    public bool IsHideScene() => _hideSceneReason.Count > 0;

    public void CloseAtExit() => CurrentUIScene.OrNull()?.CloseAtExit();
}
