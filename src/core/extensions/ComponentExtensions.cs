namespace Verdanth;

/// <summary>
/// Changes widgets that may be null or dead by the time a server's answer or a timer arrives. Such widgets are left alone.
/// </summary>
public static partial class ComponentExtensions
{
    public static void SetActiveSafe(this SceneObject? target, bool active)
    {
        if (target.IsAlive())
            target.Active = active;
    }

    public static void SetActiveSafe(this Component? target, bool active) => (target.IsAlive() ? target.Owner : null).SetActiveSafe(active);

    public static void SetActiveSafe(this IReadOnlyList<SceneObject?>? targets, bool active)
    {
        for (var i = 0; i < targets?.Count; i++)
            targets[i].SetActiveSafe(active);
    }

    public static void SetEnabledSafe(this Component? target, bool enabled)
    {
        if (target.IsAlive())
            target.Enabled = enabled;
    }

    public static void SetColorSafe(this Graphic? target, Color color)
    {
        if (target.IsAlive())
            target.Color = color;
    }

    [Listed]
    public static void SetImageColorSafe(this Picture? target, Color color) => target.SetColorSafe(color);

    public static void SetSpriteSafe(this Picture? target, Sprite? sprite)
    {
        if (target.IsAlive())
            target.Sprite = sprite;
    }

    public static void SetActiveVisibleSafe(this AlphaGroup? target, bool active)
    {
        if (target.IsAlive())
            target.SetActiveVisible(active);
    }

    /// <summary>
    /// Returns the component's layout rectangle; null for a dead component and for objects of the world, which have none.
    /// </summary>
    [Listed]
    public static LayoutRect? GetRectTransformSafe(this Component? target) => target.IsAlive() ? target.Owner.Rect : null;
}

public static class CanvasGroupExtension
{
    private const float LeastVisibleAlpha = 0.5f;

    /// <summary>
    /// Whether the object can be seen. False while it or an ancestor is inactive or hidden by its `AlphaGroup`, and while its window still
    /// waits for pictures.
    /// </summary>
    public static bool IsSeen(this SceneObject one)
    {
        if (!one.ActiveInTree || one.Rect?.Canvas is { IsComing: true })
            return false;
        for (SceneObject? above = one; above is not null; above = above.Parent)
            if (above.Find<AlphaGroup>() is { IsActive: true, Alpha: < LeastVisibleAlpha })
                return false;
        return true;
    }

    /// <summary>
    /// Shows or hides the group by its alpha, without deactivating anything: a hidden group goes on updating, and touches pass through it.
    /// </summary>
    public static void SetActiveVisible(this AlphaGroup canvasGroup, bool active)
    {
        canvasGroup.Alpha = active ? 1 : 0;
        canvasGroup.Touchable = active;
    }
}
