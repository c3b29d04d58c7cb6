namespace Engine;

/// <summary>Passes the actions of fingers on to the components that handle them.</summary>
public static class Deliver
{
    private static readonly List<Hit> Under = [];

    /// <summary>
    /// Calls `tell` for each `T` on the nearest object at or above `target` that has one. Returns that object, or null when there is none.
    /// </summary>
    public static SceneObject? To<T>(SceneObject? target, Finger finger, Action<T, Finger> tell)
        where T : class
    {
        var taker = TakerOf<T>(target);
        if (taker is not null)
            Tell(taker, finger, tell);
        return taker;
    }

    /// <summary>Like `To`, for the object right behind `above` on the screen. Objects farther behind are not told.</summary>
    public static SceneObject? Below<T>(SceneObject above, Finger finger, Action<T, Finger> tell)
        where T : class
    {
        Hits.All(finger.Point, Under);
        var next = Under.FindIndex(hit => hit.Object == above) + 1;
        var target = next < Under.Count ? Under[next].Object : null;
        Under.Clear();
        return To(target, finger, tell);
    }

    /// <summary>Returns the nearest object at or above `target` that has an active `T`; null when there is none.</summary>
    public static SceneObject? TakerOf<T>(SceneObject? target)
        where T : class
    {
        for (var one = target; one is not null; one = one.Parent)
            foreach (var component in one.Components)
                if (component is T && component.IsActive)
                    return one;
        return null;
    }

    internal static void Tell<T>(SceneObject taker, Finger finger, Action<T, Finger> tell)
        where T : class
    {
        // Goes by index, since a listener may add or remove components.
        for (var i = 0; i < taker.Components.Count; i++)
        {
            var component = taker.Components[i];
            if (component is not T target || component.IsDead)
                continue;
            try
            {
                tell(target, finger);
            }
            catch (Exception e)
            {
                Log.Failure(component, e);
            }
        }
    }
}
