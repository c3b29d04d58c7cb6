namespace Verdanth;

/// <summary>Helpers that show and restart the effects of the commanders' screens and the pub.</summary>
internal static class EffectExtensions
{
    /// <summary>Shows the object of that key and hides all others; null hides all.</summary>
    public static void ShowOnly<TKey>(this Map<TKey, SceneObject> objects, TKey? shown)
        where TKey : struct, Enum
    {
        foreach (var (key, one) in objects)
            one.Active = key.Equals(shown);
    }

    /// <summary>Restarts an effect that plays whenever it is shown.</summary>
    public static void Replay(this SceneObject? effect)
    {
        effect.SetActiveSafe(false);
        effect.SetActiveSafe(true);
    }
}
