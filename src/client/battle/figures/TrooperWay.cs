using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A figure's way to its slot. Places are from the troop's middle, in units of the formation.</summary>
internal sealed class TrooperWay
{
    // Units a second.
    private const float LeastSpeed = 4;

    // Farther from its slot than this, a figure hurries.
    private const float FarAway = 8;

    // After a fight, and when one runs from his place, nobody's speed is his troop's for so many seconds: units a second.
    private const double CalmSeconds = 2.5;
    private const float CalmSpeed = 8;

    // Of his troop's, and where its men stay close together.
    private const float FallingSpeed = 0.75f;
    private const float CloseFallingSpeed = 0.35f;

    private double _calmUntil;

    /// <summary>Before the troop's turn: x to the right, y ahead.</summary>
    public Vector2 Slot { get; set; }

    /// <summary>Where it has come to, and stands when it is there.</summary>
    public Vector2 Place { get; set; }

    /// <summary>Where its slot is now, or where it runs from there.</summary>
    public Vector2 Goal { get; set; }

    /// <summary>Where its last step has led; nowhere before the first one.</summary>
    public Vector2 Ahead { get; private set; }

    public bool IsUnderWay { get; set; }

    /// <summary>It comes there more slowly than its troop marches: whose slot is behind the middle does not walk back.</summary>
    public bool FallsBehind { get; set; }

    /// <summary>While it does so it stays close to the others.</summary>
    public bool KeepsClose { get; set; }

    /// <summary>Until then it goes on as before.</summary>
    public double TurnsAt { get; set; }

    /// <summary>It has run from its slot, and goes back there then.</summary>
    public double ReturnsAt { get; set; } = double.PositiveInfinity;

    public void CalmDown(double from) => _calmUntil = from + CalmSeconds;

    /// <summary>Where it comes to within so many seconds, in a troop of this speed that has gone so far since the last step.</summary>
    public Vector2 Step(float troopsSpeed, float troopsStep, float seconds)
    {
        var distance = Vector2.Distance(Place, Goal);
        var usual = MathF.Max(LeastSpeed, troopsSpeed);
        var speed =
            GameClock.Time < _calmUntil ? CalmSpeed * MathF.Max(1, distance / FarAway)
            : distance > FarAway ? usual * MathF.Sqrt(distance)
            : usual;
        var step = speed * seconds;
        if (FallsBehind)
            step = (KeepsClose ? CloseFallingSpeed : FallingSpeed) * (Slot.Y < 0 ? troopsStep : usual * seconds);
        IsUnderWay = distance > step;
        FallsBehind &= IsUnderWay;
        if (!IsUnderWay)
            return Goal;
        Ahead = (Goal - Place) / distance;
        return Place + Ahead * step;
    }
}
