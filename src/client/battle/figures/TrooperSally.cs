using Engine;

namespace Verdanth;

/// <summary>
/// From time to time somebody runs so far at the enemy, strikes and steps back; on a ladder he gets up so far, too. Who has his enemy right
/// before him draws back before he strikes. Places are in units of the formation.
/// </summary>
internal sealed class TrooperSally(Trooper man, float reach, float patience, float climb, bool pounces)
{
    private const float RunSeconds = 0.36f;
    private const float StrikeSeconds = 0.62f;
    private const float ReturnSeconds = 0.5f;
    private const float BlowAfter = 0.2f;

    // Who has a long way to the enemy takes longer for it: units a second.
    private const float RunSpeed = 16;
    private const float ReturnSpeed = 12;

    // On a ladder: units a second.
    private const float ClimbSpeed = 1.5f;
    private const float DescentSpeed = 2.4f;

    // The more, the farther one draws back.
    private const float Windup = 3.2f;

    // How high a beast is that leaps at its enemy.
    private const float BeastsLeap = 1.7f;

    // Two who fight each other strike by turns, one in each half of so many seconds; by how much of a turn their neighbours are later, for
    // each unit along the line.
    private const double DuelSeconds = 1.9;
    private const float DuelsAlong = 0.1f;

    private double _beginsAt = GameClock.Time + Chance.Between(0, patience);
    private bool _hasStruck;

    public bool Climbs => climb > 0;

    /// <summary>What he is seen to do; null while he waits.</summary>
    public AnimationType? Animation { get; private set; }

    /// <summary>He is somewhere else, and begins anew when he is back.</summary>
    public void Stop()
    {
        Animation = null;
        _hasStruck = false;
        _beginsAt = GameClock.Time + Chance.Between(patience / 3, patience);
    }

    /// <summary>How far ahead of his place he is, and how high.</summary>
    public (float Ahead, float Up) Move(double now)
    {
        if (now < _beginsAt)
            return default;
        var age = (float)(now - _beginsAt);
        var runSeconds = Climbs ? climb / ClimbSpeed : MathF.Max(RunSeconds, reach / RunSpeed);
        if (age < runSeconds)
            return Run(age / runSeconds);
        age -= runSeconds;
        if (age < StrikeSeconds)
        {
            Animation = AnimationType.Attack;
            if (!_hasStruck && age >= BlowAfter)
            {
                _hasStruck = true;
                man.Strike();
            }
            return (reach, climb);
        }
        age -= StrikeSeconds;
        var returnSeconds = Climbs ? climb / DescentSpeed : MathF.Max(ReturnSeconds, reach / ReturnSpeed);
        if (age < returnSeconds)
        {
            var left = 1 - Ease.InOutSine.Apply(age / returnSeconds);
            return (left * reach, left * climb);
        }
        Animation = null;
        _hasStruck = false;
        _beginsAt = man.Role.IsLocked ? FindTurn(now) : now + Chance.Between(patience / 3, patience);
        return default;
    }

    private (float Ahead, float Up) Run(float part)
    {
        if (man.Role.IsLocked)
        {
            // He only raises his weapon.
            Animation = AnimationType.Idle;
            var drawn = part * part * ((Windup + 1) * part - Windup);
            return (drawn * reach, Leap(part));
        }
        Animation = AnimationType.Move;
        var run = Ease.OutSine.Apply(part);
        return (run * reach, Leap(part) + run * climb);
    }

    private float Leap(float part) => pounces ? BeastsLeap * 4 * part * (1 - part) : 0;

    // When the enemy before him has struck and steps back.
    private double FindTurn(double now)
    {
        var part = man.AlongLine * DuelsAlong + (man.TroopLooksLeft ? 0.5 : 0);
        return (Math.Ceiling(now / DuelSeconds + part) - part) * DuelSeconds;
    }
}
