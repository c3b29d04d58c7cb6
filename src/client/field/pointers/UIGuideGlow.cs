using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The glow on what a guide means: a ring on a place or a small button, a frame around anything larger.</summary>
public sealed class UIGuideGlow : UIIndicatorBase
{
    // Canvas units: the ring is drawn for buttons of that size, and the frame begins beyond the last one.
    private const float RingSize = 64;
    private const float LargestRing = 96;

    private const float MostStretched = 1.25f;

    [Required]
    private SceneObject _ring = null!,
        _frame = null!;

    /// <summary>Zero for a place.</summary>
    public void Surround(Vector2 size)
    {
        var (shorter, longer) = (Math.Min(size.X, size.Y), Math.Max(size.X, size.Y));
        var isRound = longer <= LargestRing && longer <= shorter * MostStretched;
        _ring.Active = isRound;
        _frame.Active = !isRound;
        var scale = isRound && longer > 0 ? Math.Max(1, longer / RingSize) : 1;
        _ring.LocalScale = new Vector3(scale, scale, 1);
        Owner.MakeRect().Extra = isRound ? Vector2.Zero : size;
    }
}
