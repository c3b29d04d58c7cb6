using System.Numerics;

namespace Verdanth;

public static class UILayoutUtility
{
    /// <summary>Returns the largest preferred width and the largest preferred height of the object and all active ones below it.</summary>
    [Listed]
    public static Vector2 CalculatePreferredSize(SceneObject sceneObject)
    {
        var size = Vector2.Max(Vector2.Zero, sceneObject.Rect?.PreferredSize ?? Vector2.Zero);
        foreach (var child in sceneObject.Children)
            if (child.Active)
                size = Vector2.Max(size, CalculatePreferredSize(child));
        return size;
    }

    /// <summary>Returns the nearest component of type `T` above the object, without the object's own.</summary>
    [Listed]
    public static T? FindParentLayoutGroupRecursively<T>(SceneObject one)
        where T : class => one.FindAbove<T>(includeSelf: false);
}
