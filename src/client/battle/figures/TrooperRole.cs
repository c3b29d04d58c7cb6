using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// What somebody does in his slot, until his troop forms up anew: he marches, sits at the fire or fights in one way or another.
/// </summary>
public sealed class TrooperRole
{
    // The line where both sides meet bends to and fro: in units of the formation, in seconds, and by how much of a turn for each unit along
    // it.
    private const float LineBends = 1.1f;
    private const float BendSeconds = 7;
    private const float BendsAlong = 0.045f;

    /// <summary>His slot does not turn with the troop.</summary>
    public bool IsSeated { get; init; }

    /// <summary>While he stands he looks there, and not where the troop does.</summary>
    public Vector2? Watched { get; set; }

    /// <summary>His slot is one of a fight.</summary>
    public bool IsInFight { get; init; }

    /// <summary>What he does there while his troop fights; null for what all do.</summary>
    public AnimationType? Duty { get; set; }

    /// <summary>He has left his troop's ranks and fights man against man, where both sides meet.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Where both sides meet: he goes along as the line bends.</summary>
    public bool IsInFront { get; set; }

    /// <summary>He storms a city's other wall than his army, and looks there: the same way, but for right and left.</summary>
    public bool IsAcross { get; set; }

    /// <summary>By how many degrees his enemy is farther down the screen than his army looks, below 0 farther up.</summary>
    public int Slant { get; set; }

    /// <summary>His blow sweeps away all who are near: he leads, or rides at them.</summary>
    public bool IsMighty { get; set; }

    /// <summary>Null for one who keeps his place, or has a drill.</summary>
    internal TrooperSally? Sally { get; set; }

    /// <summary>Null for one who fights by himself.</summary>
    internal TrooperDrill? Drill { get; set; }

    public bool HasDrill => Drill is not null;

    /// <summary>Where he looks whose troop looks there, clockwise from up.</summary>
    internal int Turn(int degrees)
    {
        if (IsAcross && degrees != 0)
            return 360 - degrees;
        return (degrees + 360 + (degrees < 180 ? Slant : -Slant)) % 360;
    }

    /// <summary>How far to the right the line has moved there, the same for both sides.</summary>
    internal static float BendOfLine(double now, float alongLine) =>
        LineBends * MathF.Sin((float)(now / BendSeconds % 1 + alongLine * BendsAlong) * MathF.Tau);
}
