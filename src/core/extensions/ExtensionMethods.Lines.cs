namespace Verdanth;

/// <summary>Fades lines on the map by their alpha.</summary>
public static partial class ExtensionMethods
{
    public static void ChangeAlpha(this WorldLine? line, float alpha)
    {
        if (line.IsAlive())
            line.Color = line.StartColor.WithAlpha(alpha);
    }

    /// <summary>
    /// Fades the line in real time, so also while the game is paused. To wait for the end, await the returned tween's `Ended`.
    /// </summary>
    public static Tween<float> Fade(this WorldLine line, float fromAlpha, float toAlpha, float duration) =>
        Tween
            .Float(line.Use, () => line.StartColor.A, line.ChangeAlpha, toAlpha, duration)
            .From(fromAlpha)
            .Ease(Ease.Linear)
            .OnRealTime()
            .Named(line);
}
