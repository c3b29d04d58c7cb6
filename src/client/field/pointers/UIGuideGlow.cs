using System.Numerics;

namespace Verdanth;

/// <summary>The glow on what a guide points at: a ring on a position or a small button, a frame around anything larger.</summary>
public sealed class UIGuideGlow : UIIndicatorBase
{
    // The ring is drawn in its own size around a button of this size, in canvas units. For larger buttons it is enlarged.
    private const float RingFitsSize = 64;

    // A button gets a frame instead of a ring if its longer side has more than this many canvas units.
    private const float MaxRingSize = 96;

    // Even a small button gets a frame instead of a ring if its longer side is more than this many times as long as its shorter side.
    private const float MaxRingStretch = 1.25f;

    [Required]
    private SceneObject _ring,
        _frame;

    /// <summary>Fits the glow to a button's size, in canvas units. A size of zero is for a position without a button.</summary>
    public void Surround(Vector2 size)
    {
        var (shorter, longer) = (Math.Min(size.X, size.Y), Math.Max(size.X, size.Y));
        var isRound = longer <= MaxRingSize && longer <= shorter * MaxRingStretch;
        _ring.Active = isRound;
        _frame.Active = !isRound;
        var scale = isRound && longer > 0 ? Math.Max(1, longer / RingFitsSize) : 1;
        _ring.LocalScale = new Vector3(scale, scale, 1);
        Owner.MakeRect().Extra = isRound ? Vector2.Zero : size;
    }
}
