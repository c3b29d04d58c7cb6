using System.Collections.Concurrent;
using SkiaSharp;

namespace Cook.Sprites;

/// <summary>A figure with all its layers. It is painted once for each scale, when the first layer needs it.</summary>
public sealed class WholeFigure(Func<ComposedSvg> compose)
{
    private readonly ConcurrentDictionary<float, Lazy<SKBitmap>> _painted = new();

    /// <summary>Returns the painted figure. It must not be changed, as other layers read it at the same time.</summary>
    public SKBitmap At(float scale) => _painted.GetOrAdd(scale, _ => new(() => Paint(scale))).Value;

    private SKBitmap Paint(float scale)
    {
        var bitmap = SpritePainter.Paint(compose(), scale);
        bitmap.SetImmutable();
        return bitmap;
    }
}
