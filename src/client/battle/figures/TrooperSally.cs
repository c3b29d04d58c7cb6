namespace Verdanth;

/// <summary>
/// Lets a figure run at the enemy from time to time, strike and step back. On a ladder it also climbs up. A figure that fights an enemy
/// face to face draws back before each blow. `reach` is how far it runs, `patience` its longest wait in seconds, and `climb` how far it
/// climbs. Lengths are in formation units.
/// </summary>
internal sealed class TrooperSally(Trooper man, float reach, float patience, float climb, bool pounces)
{
    private const float RunSeconds = 0.36f;
    private const float StrikeSeconds = 0.62f;
    private const float ReturnSeconds = 0.5f;
    private const float BlowAfter = 0.2f;

    // On a long way, a figure runs and returns at these speeds, in formation units a second.
    private const float RunSpeed = 16;
    private const float ReturnSpeed = 12;

    // Speeds on a ladder, in formation units a second.
    private const float ClimbSpeed = 1.5f;
    private const float DescentSpeed = 2.4f;

    // How far a figure draws back before it strikes. A larger value means farther.
    private const float Windup = 3.2f;

    // How high a beast leaps at its enemy.
    private const float BeastLeapHeight = 1.7f;

    // Seconds from one blow of a figure to its next, when an enemy is right before it. That enemy strikes in between.
    private const double DuelSeconds = 1.9;

    // Pairs of enemies do not all strike at the same time. If a pair is one formation unit farther up the map than another, it strikes
    // earlier by this part of `DuelSeconds`.
    private const float DuelDelay = 0.1f;

    private double _beginsAt = GameClock.Time + Chance.Between(0, patience);
    private bool _hasStruck;

    public bool Climbs => climb > 0;

    /// <summary>What the figure is seen doing; null while it waits.</summary>
    public AnimationType? Animation { get; private set; }

    /// <summary>Ends the run, since the figure is moved elsewhere. The next one begins after a while.</summary>
    public void Stop()
    {
        Animation = null;
        _hasStruck = false;
        _beginsAt = GameClock.Time + Chance.Between(patience / 3, patience);
    }

    /// <summary>Returns how far ahead of its slot the figure is, and how high above the ground.</summary>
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
            // The enemy is right before the figure, so the figure does not run: with its weapon raised, it draws back and then lunges.
            Animation = AnimationType.Idle;
            var drawn = part * part * ((Windup + 1) * part - Windup);
            return (drawn * reach, Leap(part));
        }
        Animation = AnimationType.Move;
        var run = Ease.OutSine.Apply(part);
        return (run * reach, Leap(part) + run * climb);
    }

    private float Leap(float part) => pounces ? BeastLeapHeight * 4 * part * (1 - part) : 0;

    // Returns the time of the figure's next blow. The figure and its enemy strike by turns, so it strikes when the enemy steps back.
    private double FindTurn(double now)
    {
        var part = man.AlongLine * DuelDelay + (man.TroopLooksLeft ? 0.5 : 0);
        return (Math.Ceiling(now / DuelSeconds + part) - part) * DuelSeconds;
    }
}
