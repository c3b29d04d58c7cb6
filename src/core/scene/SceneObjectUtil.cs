using System.Numerics;

namespace Verdanth;

/// <summary>Searches and changes the objects in the tree of scene objects.</summary>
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
    [Listed]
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

    /// <summary>Deactivates the active children and activates the others. All children count as inactive while an ancestor is.</summary>
    public static void ToggleActiveOnAllChildren(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Active = !child.ActiveInTree;
    }

    /// <summary>Searches the object and all below it, then its ancestors from the nearest up.</summary>
    [Listed]
    public static T? FindComponentInHierarchy<T>(SceneObject obj)
        where T : class => obj.FindBelow<T>() ?? obj.FindAbove<T>(false);

    [Listed]
    public static T? GetComponentInChildrentWithTag<T>(Component component, string tag)
        where T : Component => component.FindAllBelow<T>().First(found => found.Owner.Tag == tag);

    [Listed]
    public static T GetOrAddComponent<T>(this SceneObject obj)
        where T : Component, new() => obj.Find<T>() ?? obj.Add<T>();
}

[Listed]
public static class RectTransformUtil
{
    /// <summary>
    /// Returns the sum of the offsets from the rectangle up to `parent`, without the parent's own; zero when `parent` is not an ancestor.
    /// </summary>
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
