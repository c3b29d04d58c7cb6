using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What those do in a fight who have no enemy right before them: all of a kind together, and but for riders by turns with the enemy's.</summary>
public enum Drill
{
    None,

    // Riders gallop at the end of the enemy's line, strike, and wheel back to their place.
    Charge,

    // Archers step up, draw and shoot together.
    Volley,

    // Engines throw, roll back and are wound again.
    Throw,

    // Before a city riders ride along its wall, and men run up to it; there they raise their weapons and come back.
    Rush,
}

/// <summary>
/// One moment of a drill. `Shift` leads from the figure's place: x away from the fight's middle, y ahead. With a `Way` it looks where that leads, as
/// measured in the same way, and else at the enemy.
/// </summary>
public readonly record struct DrillMoment(Vector2 Shift, string Action, Vector2 Way = default);

/// <summary>Drills by the seconds since their turn began, so that nobody need tell one figure of another.</summary>
public static class Drills
{
    /// <summary>Nobody begins his turn to the instant: he may be so many seconds late, and must have ended it by then.</summary>
    public const float Raggedness = 0.14f;

    // Who wheels comes back to his place just in time to charge again.
    private const float ChargeSeconds = 0.8f;
    private const float StabSeconds = 0.42f;
    private const float WheelSeconds = 2.7f;
    private const float Overrun = 1.2f;

    // Where a rider's way back bends, from where he has struck and from his place.
    private static readonly Vector2 WheelsOut = new(2.4f, 0.6f);
    private static readonly Vector2 WheelsIn = new(1.8f, -4.2f);

    private const float StepSeconds = 0.4f;
    private const float StepLength = 1.2f;
    private const float DrawnAt = 0.7f;
    private const float LooseAt = 1.35f;
    private const float LooseSeconds = 0.4f;

    private const float ThrownAt = 0.12f;
    private const float RecoilSeconds = 0.9f;
    private const float Recoil = 1.1f;
    private const float WoundFrom = 1.5f;
    private const float LoadedFrom = 2.3f;

    // Of a rush: its way out and its way back bend to either side by so much of its length.
    private const float RushSeconds = 1.6f;
    private const float BrandishSeconds = 0.7f;
    private const float ReturnSeconds = 2;
    private const float RushBends = 0.3f;

    /// <summary>From the beginning of one turn to that of the next.</summary>
    public static float SecondsOf(Drill drill) =>
        drill switch
        {
            Drill.Charge => 4.1f,
            Drill.Volley => 2.8f,
            Drill.Rush => 4.9f,
            _ => 3.4f,
        };

    /// <summary>When the lance hits, the arrow flies or the stone is thrown.</summary>
    public static float ActsAt(Drill drill) =>
        drill switch
        {
            Drill.Charge => ChargeSeconds,
            Drill.Volley => LooseAt,
            Drill.Rush => RushSeconds + BrandishSeconds / 2,
            _ => ThrownAt,
        };

    /// <summary>`target` is where a rider or one who rushes strikes, from his place.</summary>
    public static DrillMoment At(Drill drill, float second, Vector2 target) =>
        drill switch
        {
            Drill.Charge => Charge(second, target),
            Drill.Volley => Shoot(second),
            Drill.Rush => Rush(second, target),
            _ => Throw(second),
        };

    /// <summary>Before his first turn.</summary>
    public static DrillMoment Await(Drill drill) => At(drill, SecondsOf(drill), default);

    private static DrillMoment Charge(float second, Vector2 target)
    {
        if (second < ChargeSeconds)
        {
            var part = second / ChargeSeconds;
            return new DrillMoment(target * (part * (0.4f + 0.6f * part)), "charge", target);
        }
        second -= ChargeSeconds;
        var end = target + new Vector2(0, Overrun);
        if (second < StabSeconds)
            return new DrillMoment(Vector2.Lerp(target, end, Ease.OutSine.Apply(second / StabSeconds)), "strike");
        second -= StabSeconds;
        if (second >= WheelSeconds)
            return new DrillMoment(Vector2.Zero, "idle");
        var (at, left) = (second / WheelSeconds, 1 - second / WheelSeconds);
        var (first, last) = (end + WheelsOut, WheelsIn);
        var place = end * (left * left * left) + first * (3 * left * left * at) + last * (3 * left * at * at);
        var way = (first - end) * (left * left) + (last - first) * (2 * left * at) - last * (at * at);
        return new DrillMoment(place, "walk", way);
    }

    private static DrillMoment Rush(float second, Vector2 target)
    {
        if (second < RushSeconds)
            return Bend(Vector2.Zero, target, second / RushSeconds);
        second -= RushSeconds;
        if (second < BrandishSeconds)
            return new DrillMoment(target, "strike");
        second -= BrandishSeconds;
        return second < ReturnSeconds ? Bend(target, Vector2.Zero, second / ReturnSeconds) : new DrillMoment(Vector2.Zero, "idle");
    }

    // On a curve, to the right of the straight way.
    private static DrillMoment Bend(Vector2 from, Vector2 to, float part)
    {
        var way = to - from;
        var bend = from + way / 2 + new Vector2(way.Y, -way.X) * RushBends;
        var (first, second) = (Vector2.Lerp(from, bend, part), Vector2.Lerp(bend, to, part));
        return new DrillMoment(Vector2.Lerp(first, second, part), "walk", second - first);
    }

    private static DrillMoment Shoot(float second)
    {
        if (second < StepSeconds)
            return new DrillMoment(new Vector2(0, StepLength * Ease.InOutSine.Apply(second / StepSeconds)), "walk");
        var stepped = new Vector2(0, StepLength);
        if (second < DrawnAt)
            return new DrillMoment(stepped, "draw");
        if (second < LooseAt)
            return new DrillMoment(stepped, "aim");
        second -= LooseAt;
        if (second < LooseSeconds)
            return new DrillMoment(stepped, "loosed");
        second -= LooseSeconds;
        return second < StepSeconds
            ? new DrillMoment(stepped * (1 - Ease.InOutSine.Apply(second / StepSeconds)), "ready")
            : new DrillMoment(Vector2.Zero, "ready");
    }

    private static DrillMoment Throw(float second)
    {
        if (second < ThrownAt)
            return new DrillMoment(Vector2.Zero, "draw");
        var part = (second - ThrownAt) / RecoilSeconds;
        var rolled = part < 1 ? new Vector2(0, -Recoil * MathF.Sin(Ease.OutSine.Apply(part) * MathF.PI)) : Vector2.Zero;
        return new DrillMoment(
            rolled,
            part < 0.15f ? "aim"
                : second < WoundFrom ? "loosed"
                : second < LoadedFrom ? "idle"
                : "ready"
        );
    }
}
