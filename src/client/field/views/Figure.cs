namespace Verdanth;

/// <summary>A drawn person, rider or wagon from the atlas `troops`, which marches, works, fights or stands.</summary>
public class Figure : Component
{
    // A figure can look in eight directions. The first five are drawn, and the others are mirrored.
    private const int Directions = 8;
    private const int DrawnDirections = 5;

    /// <summary>The `facing` of a figure that looks to the right of the screen.</summary>
    public const int Sideways = 2;

    // How long each picture of an action is shown.
    private const double StrikeSeconds = 0.12;
    private const double WalkSeconds = 0.075;
    private const double TrudgeSeconds = 0.17;
    private const double GallopSeconds = 0.085;
    private const double SitSeconds = 0.45;

    // How long it takes to show all pictures of a standing figure once.
    private const double BreathSeconds = 1.8;

    [Required]
    private WorldSprite _sprite;

    [Required]
    private FlipBook _book;

    /// <summary>The figure's kind, with which the names of its drawings in the atlas `troops` begin.</summary>
    public string Who = "infantry";

    protected WorldSprite Sprite => _sprite;
    protected FlipBook Book => _book;

    /// <summary>
    /// How many times as long as usual each picture is shown. The number differs a little from figure to figure, so that figures side by
    /// side don't move in step.
    /// </summary>
    protected double Pace { get; set; } = 1;

    /// <summary>Whether the figure walks in step with all other figures for which this is true.</summary>
    protected bool KeepsStep { get; set; }

    /// <summary>For figures that walk in step: how many times as fast as usual their steps are.</summary>
    protected double Haste { get; set; } = 1;

    /// <summary>
    /// Riders and wagons that go straight up or down the map are drawn turned a little to the right. When this is true, they are turned to
    /// the left.
    /// </summary>
    protected bool TurnsLeft { get; set; }

    /// <summary>
    /// Shows an action, such as "walk". `facing` is the direction in which the figure looks: 0 is up the map, and the numbers go on
    /// clockwise. `seconds` is how long each picture is shown; null for the usual time.
    /// </summary>
    public void Show(string action, int facing, double? seconds = null)
    {
        var isOther = facing >= DrawnDirections;
        var isStraight = facing is 0 or DrawnDirections - 1;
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
