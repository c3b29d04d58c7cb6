using Engine;

namespace Verdanth;

/// <summary>Lines on the map come and go by their alpha.</summary>
public static partial class ExtensionMethods
{
    public static void ChangeAlpha(this WorldLine? line, float alpha)
    {
        if (line.IsAlive())
            line.Color = line.StartColor.WithAlpha(alpha);
    }

    /// <summary>Takes real time even while the game stands still; await its end with `Ended`.</summary>
    public static Tween<float> Fade(this WorldLine line, float fromAlpha, float toAlpha, float duration) =>
        Tween
            .Float(line.Use, () => line.StartColor.A, line.ChangeAlpha, toAlpha, duration)
            .From(fromAlpha)
            .Ease(Ease.Linear)
            .OnRealTime()
            .Named(line);
}
