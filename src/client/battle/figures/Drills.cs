using System.Numerics;

namespace Verdanth;

/// <summary>
/// What figures do in a fight when no enemy stands right before them. All figures of a kind do their drill together, in rounds that repeat.
/// When the archers of one side have shot, those of the other side shoot. Siege engines take turns in the same way.
/// </summary>
public enum Drill
{
    None,

    // Riders gallop at the end of the enemy's line, strike, and ride back to their place in an arc.
    Charge,

    // Archers step up, draw and shoot together.
    Volley,

    // Siege engines throw a stone, roll back and are wound up again.
    Throw,

    // Before a city, riders ride along its wall and back. Others run up to it, raise their weapons and come back.
    Rush,
}

/// <summary>
/// One moment of a drill. `Shift` is how far the figure is from its slot: x away from the fight's middle, y ahead. `Action` is the name of
/// the drawings that the figure shows. `Way` is the direction in which it looks, measured like `Shift`; zero if it looks at the enemy.
/// </summary>
public readonly record struct DrillMoment(Vector2 Shift, string Action, Vector2 Way = default);

/// <summary>
/// The movements of all drills. They depend only on the seconds since a round of the drill began, so figures move together without knowing
/// of one another.
/// </summary>
public static class Drills
{
    /// <summary>
    /// A figure begins each round of its drill up to this many seconds late, so that not all figures move at the same instant. Its
    /// movements end early enough before the next round.
    /// </summary>
    public const float Raggedness = 0.14f;

    // The parts of a charge: a rider gallops at the enemy, strikes, and rides back in an arc.
    private const float ChargeSeconds = 0.8f;
    private const float StabSeconds = 0.42f;
    private const float RideBackSeconds = 2.7f;

    // How far a rider rides on while he strikes, in formation units.
    private const float StabRun = 1.2f;

    // A rider's way back is a curve. These are its control points: the first measured from where he has struck, the second from his slot.
    private static readonly Vector2 RideBackBend1 = new(2.4f, 0.6f);
    private static readonly Vector2 RideBackBend2 = new(1.8f, -4.2f);

    // A volley: archers step ahead, draw, aim and shoot. `DrawnAt` and `LooseAt` are seconds since the round of the drill began.
    private const float StepSeconds = 0.4f;
    private const float StepLength = 1.2f;
    private const float DrawnAt = 0.7f;
    private const float LooseAt = 1.35f;
    private const float LooseSeconds = 0.4f;

    // A siege engine's throw: the engine rolls back, and is wound and loaded again. `ThrownAt`, `WoundFrom` and `LoadedFrom` are seconds
    // since the round of the drill began.
    private const float ThrownAt = 0.12f;
    private const float RecoilSeconds = 0.9f;
    private const float Recoil = 1.1f;
    private const float WoundFrom = 1.5f;
    private const float LoadedFrom = 2.3f;

    // The parts of a rush: a figure runs out, raises its weapon, and comes back.
    private const float RushSeconds = 1.6f;
    private const float BrandishSeconds = 0.7f;
    private const float ReturnSeconds = 2;

    // Figures rush out and back in curves. The control point of a curve is this far beside the middle of the straight way, as a fraction of
    // its length.
    private const float RushBend = 0.3f;

    /// <summary>Returns the length of one round of the drill, in seconds.</summary>
    public static float SecondsOf(Drill drill) =>
        drill switch
        {
            Drill.Charge => 4.1f,
            Drill.Volley => 2.8f,
            Drill.Rush => 4.9f,
            _ => 3.4f,
        };

    /// <summary>Returns the second of a drill's round at which the lance hits, the arrow flies or the stone is thrown.</summary>
    public static float ActsAt(Drill drill) =>
        drill switch
        {
            Drill.Charge => ChargeSeconds,
            Drill.Volley => LooseAt,
            Drill.Rush => RushSeconds + BrandishSeconds / 2,
            _ => ThrownAt,
        };

    /// <summary>
    /// Returns what a figure does at this second of the drill's round. `target` is where a rider or a runner strikes, measured from the
    /// slot.
    /// </summary>
    public static DrillMoment At(Drill drill, float second, Vector2 target) =>
        drill switch
        {
            Drill.Charge => Charge(second, target),
            Drill.Volley => Shoot(second),
            Drill.Rush => Rush(second, target),
            _ => Throw(second),
        };

    /// <summary>Returns what a figure does before its first round of the drill.</summary>
    public static DrillMoment Await(Drill drill) => At(drill, SecondsOf(drill), default);

    private static DrillMoment Charge(float second, Vector2 target)
    {
        if (second < ChargeSeconds)
        {
            var part = second / ChargeSeconds;
            return new DrillMoment(target * (part * (0.4f + 0.6f * part)), "charge", target);
        }
        second -= ChargeSeconds;
        var end = target + new Vector2(0, StabRun);
        if (second < StabSeconds)
            return new DrillMoment(Vector2.Lerp(target, end, Ease.OutSine.Apply(second / StabSeconds)), "strike");
        second -= StabSeconds;
        if (second >= RideBackSeconds)
            return new DrillMoment(Vector2.Zero, "idle");
        var (at, left) = (second / RideBackSeconds, 1 - second / RideBackSeconds);
        var (first, last) = (end + RideBackBend1, RideBackBend2);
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

    // Returns what a figure does at this fraction (0 to 1) of a run between two positions. The run is a curve that bends to the right.
    private static DrillMoment Bend(Vector2 from, Vector2 to, float part)
    {
        var way = to - from;
        var bend = from + way / 2 + new Vector2(way.Y, -way.X) * RushBend;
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
