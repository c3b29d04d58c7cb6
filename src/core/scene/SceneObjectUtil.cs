using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Walks over the tree of scene objects.</summary>
public static class SceneObjectUtil
{
    [Listed]
    public static void ChangeLayerRecursive(SceneObject obj, int layer)
    {
        obj.Layer = layer;
        foreach (var child in obj.Children)
            ChangeLayerRecursive(child, layer);
    }

    public static void DestroyAllChildren(SceneObject parent, bool isImmediate)
    {
        foreach (var child in parent.Children.ToArray())
            if (isImmediate)
                child.DestroyNow();
            else
                child.Destroy();
    }

    /// <summary>Hides the children at once and destroys them at the end of the frame.</summary>
    public static void DestroyChildren(SceneObject parent)
    {
        DeactivateAllChildren(parent);
        DestroyAllChildren(parent, false);
    }

    public static void DeactivateAllChildren(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Active = false;
    }

    /// <summary>A child that is off only because a parent is counts as off.</summary>
    public static void ToggleActiveOnAllChildren(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Active = !child.ActiveInTree;
    }

    /// <summary>At or below the object, else on the nearest ancestor that has one.</summary>
    public static T? FindComponentInHierarchy<T>(SceneObject obj)
        where T : class => obj.FindBelow<T>() ?? obj.FindAbove<T>(false);

    public static T? GetComponentInChildrentWithTag<T>(Component component, string tag)
        where T : Component => component.FindAllBelow<T>().First(found => found.Owner.Tag == tag);

    public static T GetOrAddComponent<T>(this SceneObject obj)
        where T : Component, new() => obj.Find<T>() ?? obj.Add<T>();
}

public static class RectTransformUtil
{
    /// <summary>The offsets from the rectangle up to, but without, the parent; zero when that is not among the ancestors.</summary>
    public static Vector2 GetAccumulativeAnchoredPosition(LayoutRect? rectTransform, LayoutRect? parent)
    {
        var sum = Vector2.Zero;
        for (var rect = rectTransform; rect is not null && parent is not null; rect = rect.Owner.Parent?.Rect)
        {
            if (rect == parent)
                return sum;
            sum += rect.Offset;
        }
        return Vector2.Zero;
    }
}
