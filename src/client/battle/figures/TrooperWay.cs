using System.Numerics;

namespace Verdanth;

/// <summary>The way of a figure to its slot. Positions are measured from the troop's middle, in formation units.</summary>
internal sealed class TrooperWay
{
    // A figure runs to its slot at its troop's speed, but at least at this one, in formation units a second.
    private const float MinSpeed = 4;

    // If a figure is farther from its slot than this, it hurries. The distance is in formation units.
    private const float FarAway = 8;

    // For this many seconds after a fight, or after running from its slot, a figure does not move at its troop's speed but at `CalmSpeed`.
    private const double CalmSeconds = 2.5;

    // In formation units a second.
    private const float CalmSpeed = 8;

    // A figure that `FallsBehind` moves within its troop at this part of the troop's speed. So even while it drops back in the troop, it
    // goes ahead on the map. The smaller value is for a figure that `KeepsClose`.
    private const float FallBehindSpeed = 0.75f;
    private const float CloseFallBehindSpeed = 0.35f;

    private double _calmUntil;

    /// <summary>The figure's slot, measured along the troop's direction: x to the right (in a fight, down the screen), y ahead.</summary>
    public Vector2 Slot { get; set; }

    /// <summary>
    /// Where the figure is on its way to its slot. The movements of a march or a fight are added to this when the figure is drawn.
    /// </summary>
    public Vector2 Place { get; set; }

    /// <summary>The position to which the figure goes: its slot, or a position to which it runs for a while.</summary>
    public Vector2 Goal { get; set; }

    /// <summary>The direction of the figure's last step; zero before the first one.</summary>
    public Vector2 Ahead { get; private set; }

    public bool IsUnderWay { get; set; }

    /// <summary>
    /// Whether the figure goes to its slot more slowly than its troop marches. So a figure whose slot is farther back lets the troop pass,
    /// and need not walk back.
    /// </summary>
    public bool FallsBehind { get; set; }

    /// <summary>Whether a figure that falls behind stays close to the others.</summary>
    public bool KeepsClose { get; set; }

    /// <summary>The time at which the figure turns to its slot and sets out. Until then it goes on as before.</summary>
    public double TurnsAt { get; set; }

    /// <summary>The time at which a figure that has run from its slot goes back there; infinite for all others.</summary>
    public double ReturnsAt { get; set; } = double.PositiveInfinity;

    public void CalmDown(double from) => _calmUntil = from + CalmSeconds;

    /// <summary>Returns where the figure is after this many seconds. `troopsStep` is how far its troop has moved in that time.</summary>
    public Vector2 Step(float troopsSpeed, float troopsStep, float seconds)
    {
        var distance = Vector2.Distance(Place, Goal);
        var usual = MathF.Max(MinSpeed, troopsSpeed);
        var speed =
            GameClock.Time < _calmUntil ? CalmSpeed * MathF.Max(1, distance / FarAway)
            : distance > FarAway ? usual * MathF.Sqrt(distance)
            : usual;
        var step = speed * seconds;
        if (FallsBehind)
            step = (KeepsClose ? CloseFallBehindSpeed : FallBehindSpeed) * (Slot.Y < 0 ? troopsStep : usual * seconds);
        IsUnderWay = distance > step;
        FallsBehind &= IsUnderWay;
        if (!IsUnderWay)
            return Goal;
        Ahead = (Goal - Place) / distance;
        return Place + Ahead * step;
    }
}
