using System.Numerics;

namespace Verdanth;

/// <summary>The turning sails of a mill. The mill behind them is drawn without any.</summary>
public sealed class Windmill : Component
{
    // Inserted into the name of a mill's drawing for the same drawing without sails.
    private const string WithoutSails = "Bare";

    // Ends the name of drawings of the second kind of mill.
    private const string TwinEnding = "Twin";

    // Points by which each larger drawing of a mill is higher. 64 points are a map unit.
    private const float HeightPerStep = 3;

    [Required]
    private WorldSprite _mill;

    [Required]
    private WorldSprite _sails;

    [Required]
    private FlipBook _turning;

    /// <summary>
    /// Fits the sails to the mill's drawing, and returns the address of the same drawing without sails, which is shown behind them.
    /// </summary>
    public string Fit(string drawing)
    {
        var number = drawing.LastIndexOf('-');
        var step = int.Parse(drawing.AsSpan(number + 1));
        Owner.LocalPosition = new Vector3(0, (step - 1) * HeightPerStep / WorldSprite.PointsToUnit, 0);
        var isTwin = drawing.AsSpan(0, number).EndsWith(TwinEnding);
        _turning.Show(FieldSprites.GetBook(isTwin ? "city/sailsTwin" : "city/sails"));
        return drawing.Insert(number, WithoutSails);
    }

    // The sails take on the mill's colour, and dissolve with it.
    protected override void OnLateFrame() => (_sails.Color, _sails.Dissolve) = (_mill.Color, _mill.Dissolve);
}
