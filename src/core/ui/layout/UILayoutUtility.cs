using System.Numerics;
using Engine;

namespace Verdanth;

public static class UILayoutUtility
{
    /// <summary>The widest and the highest wish of all that is shown at and below the object.</summary>
    [Listed]
    public static Vector2 CalculatePreferredSize(SceneObject sceneObject)
    {
        var size = Vector2.Max(Vector2.Zero, sceneObject.Rect?.PreferredSize ?? Vector2.Zero);
        foreach (var child in sceneObject.Children)
            if (child.Active)
                size = Vector2.Max(size, CalculatePreferredSize(child));
        return size;
    }

    /// <summary>The nearest one above; the object itself does not count.</summary>
    [Listed]
    public static T? FindParentLayoutGroupRecursively<T>(SceneObject one)
        where T : class => one.FindAbove<T>(includeSelf: false);
}
