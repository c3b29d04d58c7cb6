using Engine;

namespace Verdanth;

/// <summary>Touches widgets that may be missing or dead by the time an answer or a timer arrives: those are left alone.</summary>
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

    /// <summary>Null for things of the world.</summary>
    public static LayoutRect? GetRectTransformSafe(this Component? target) => target.IsAlive() ? target.Owner.Rect : null;
}

public static class CanvasGroupExtension
{
    // What is fainter than this counts as hidden.
    private const float LeastSeen = 0.5f;

    /// <summary>False while it or anything above it is switched off or has been hidden by its group, and while its window waits for pictures.</summary>
    public static bool IsSeen(this SceneObject one)
    {
        if (!one.ActiveInTree || one.Rect?.Canvas is { IsComing: true })
            return false;
        for (SceneObject? above = one; above is not null; above = above.Parent)
            if (above.Find<AlphaGroup>() is { IsActive: true, Alpha: < LeastSeen })
                return false;
        return true;
    }

    /// <summary>Shows or hides without switching anything off: what is hidden goes on updating and lets fingers through.</summary>
    public static void SetActiveVisible(this AlphaGroup canvasGroup, bool active)
    {
        canvasGroup.Alpha = active ? 1 : 0;
        canvasGroup.Touchable = active;
    }
}
