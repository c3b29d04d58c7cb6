using System.Numerics;

namespace Verdanth;

/// <summary>
/// What a figure does in its slot until its troop forms up anew: it marches, sits at a fire, or fights in one way or another.
/// </summary>
public sealed class TrooperRole
{
    // How far the line on which both sides meet moves to and fro, in formation units.
    private const float LineSway = 1.1f;

    // Seconds in which the line on which both sides meet moves to and fro once.
    private const float LineSwaySeconds = 7;

    // The line on which both sides meet has the shape of a wave, since its parts do not move at the same time. A part that is one formation
    // unit farther up the map moves earlier by this fraction of `LineSwaySeconds`.
    private const float LineSwayLead = 0.045f;

    /// <summary>Whether the slot stays where it is when the troop turns. This is so for a seat at a camp's fire.</summary>
    public bool IsSeated { get; init; }

    /// <summary>The position at which the figure looks while it stands; null when it looks where its troop does.</summary>
    public Vector2? Watched { get; set; }

    /// <summary>Whether the figure has its slot for a fight, and not for a march or a camp.</summary>
    public bool IsInFight { get; init; }

    /// <summary>The figure's animation while its troop fights; null for the usual one.</summary>
    public AnimationType? Duty { get; set; }

    /// <summary>Whether the figure fights an enemy face to face, before its troop's ranks.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Whether the figure stands at the line on which both sides meet. When the line moves, the figure moves with it.</summary>
    public bool IsInFront { get; set; }

    /// <summary>
    /// Whether the figure storms the wall at which its army does not look. A city has two front walls, a left and a right one, so the
    /// figure then looks in the mirrored direction.
    /// </summary>
    public bool IsAcross { get; set; }

    /// <summary>
    /// Degrees by which the figure turns away from its army's direction, to look at its own enemy. Above 0 it turns down the screen, below
    /// 0 up the screen.
    /// </summary>
    public int Slant { get; set; }

    /// <summary>Whether the figure's blow throws back all who are near, as those of leaders and riders do.</summary>
    public bool IsMighty { get; set; }

    /// <summary>The figure's runs at the enemy; null when it stays in its slot or has a drill.</summary>
    internal TrooperSally? Sally { get; set; }

    /// <summary>The drill that the figure does together with others; null when it fights by itself.</summary>
    internal TrooperDrill? Drill { get; set; }

    public bool HasDrill => Drill is not null;

    /// <summary>
    /// Returns the direction in which the figure looks when its troop looks in this one. Both are in degrees clockwise from up.
    /// </summary>
    internal int Turn(int degrees)
    {
        if (IsAcross && degrees != 0)
            return 360 - degrees;
        return (degrees + 360 + (degrees < 180 ? Slant : -Slant)) % 360;
    }

    /// <summary>
    /// Returns how far to the right the line between both sides has moved, in formation units. `alongLine` says for which point of the
    /// line: it is the point's distance up the map, in formation units.
    /// </summary>
    internal static float BendOfLine(double now, float alongLine) =>
        LineSway * MathF.Sin((float)(now / LineSwaySeconds % 1 + alongLine * LineSwayLead) * MathF.Tau);
}
