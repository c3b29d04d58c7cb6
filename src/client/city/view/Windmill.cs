using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The turning sails of a mill. The mill behind them is drawn without any.</summary>
public sealed class Windmill : Component
{
    private const string Bare = "Bare";
    private const string Twin = "Twin";

    // By so many points the mill grows with each step.
    private const float StepHeight = 3;

    [Required]
    private WorldSprite _mill = null!;

    [Required]
    private WorldSprite _sails = null!;

    [Required]
    private FlipBook _turning = null!;

    /// <summary>Fits the sails to the mill's drawing, and answers which one to show behind them.</summary>
    public string Fit(string drawing)
    {
        var number = drawing.LastIndexOf('-');
        var step = int.Parse(drawing.AsSpan(number + 1));
        Owner.LocalPosition = new Vector3(0, (step - 1) * StepHeight / WorldSprite.PointsToUnit, 0);
        var isTwin = drawing.AsSpan(0, number).EndsWith(Twin);
        _turning.Show(FieldSprites.GetBook(isTwin ? "city/sailsTwin" : "city/sails"));
        return drawing.Insert(number, Bare);
    }

    // Sails share whatever befalls the mill.
    protected override void OnLateFrame() => (_sails.Color, _sails.Dissolve) = (_mill.Color, _mill.Dissolve);
}
