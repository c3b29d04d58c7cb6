using Engine;

namespace Verdanth;

/// <summary>Somebody drawn from the atlas `troops`: marches, works, fights or stands.</summary>
public class Figure : Component
{
    // Of the eight ways to look, the last three are others, mirrored.
    private const int Directions = 8;
    private const int Drawn = 5;

    /// <summary>The facing to the right.</summary>
    public const int Sideways = 2;

    // Seconds a picture, and the time in which one who stands breathes.
    private const double StrikeSeconds = 0.12;
    private const double WalkSeconds = 0.075;
    private const double TrudgeSeconds = 0.17;
    private const double GallopSeconds = 0.085;
    private const double SitSeconds = 0.45;
    private const double BreathSeconds = 1.8;

    [Required]
    private WorldSprite _sprite = null!;

    [Required]
    private FlipBook _book = null!;

    /// <summary>By the names of the drawings.</summary>
    public string Who = "infantry";

    protected WorldSprite Sprite => _sprite;
    protected FlipBook Book => _book;

    /// <summary>Stretches the usual times, so that neighbours do not step together.</summary>
    protected double Pace { get; set; } = 1;

    /// <summary>Walks as all others do who keep step.</summary>
    protected bool KeepsStep { get; set; }

    /// <summary>How many times as fast as usual their steps are.</summary>
    protected double Haste { get; set; } = 1;

    /// <summary>Riders and wagons that go straight up or down the map are drawn a little turned to the right; this one is turned to the left.</summary>
    protected bool TurnsLeft { get; set; }

    /// <summary>A facing of 0 looks up the map, and so on clockwise. Those who cannot do something walk.</summary>
    public void Show(string action, int facing, double? seconds = null)
    {
        var isOther = facing >= Drawn;
        var isStraight = facing is 0 or Drawn - 1;
        _sprite.Mirror = isOther || isStraight && TurnsLeft;
        var drawn = isOther ? Directions - facing : facing;
        var pictures = FieldSprites.GetFigure(Who, action, drawn);
        _book.KeepsStep = KeepsStep && action == "walk";
        _book.Interval =
            seconds
            ?? (_book.KeepsStep ? 1 / Haste : Pace)
                * action switch
                {
                    "strike" => StrikeSeconds,
                    "walk" => WalkSeconds,
                    "trudge" => TrudgeSeconds,
                    "charge" => GallopSeconds,
                    "sit" => SitSeconds,
                    _ => BreathSeconds / Math.Max(1, pictures.Count),
                };
        _book.Show(pictures);
    }
}
