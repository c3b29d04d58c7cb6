namespace Verdanth;

/// <summary>
/// The movements of a dragon's limbs. Angles are in radians, and distances in points of the drawing. At 0 a limb is as it is drawn.
/// </summary>
public enum DragonLimb
{
    /// <summary>How far ahead the trunk is.</summary>
    Ahead,

    /// <summary>How far up the trunk is.</summary>
    Up,

    /// <summary>How far the dragon has risen on its hind legs.</summary>
    Rear,

    /// <summary>How far the lower half of the neck is bent back.</summary>
    Neck,

    /// <summary>How far the upper half of the neck is bent back.</summary>
    Nape,

    /// <summary>How far the head is raised.</summary>
    Head,

    /// <summary>How far the mouth is open.</summary>
    Jaw,

    /// <summary>1 when the eye is shut, 0 when it is open.</summary>
    Lid,

    /// <summary>How far the wings have come down.</summary>
    Wings,

    /// <summary>How far the wings are opened towards the head.</summary>
    Spread,

    /// <summary>How far the tail is raised.</summary>
    Tail,

    /// <summary>How far ahead the forepaw nearer to the viewer is.</summary>
    Paw,

    /// <summary>How high the forepaw nearer to the viewer is.</summary>
    PawUp,

    /// <summary>How far ahead the forepaw farther from the viewer is.</summary>
    FarPaw,

    /// <summary>How high the forepaw farther from the viewer is.</summary>
    FarPawUp,

    /// <summary>Whether the forepaws stand on the ground (0) or move with the breast (1).</summary>
    Hang,

    /// <summary>How far the dragon has breathed in, which widens its breast; 1 is an ordinary breath.</summary>
    Breath,

    /// <summary>How bright the fire within the dragon is, from 0 to 1.</summary>
    Fire,

    /// <summary>Where the fire within the dragon is, from the breast (0) to the mouth (1).</summary>
    FireRises,
}

/// <summary>
/// The movements of a dragon. In each act, the dragon's limbs take certain values at certain seconds. They begin and end at rest; only
/// those of a beaten dragon stay as they have fallen.
/// </summary>
public static class DragonActs
{
    /// <summary>The values that a limb takes during an act, each with the second at which the limb reaches it.</summary>
    private readonly record struct Way(DragonLimb Limb, params (float At, float To)[] Places);

    /// <summary>
    /// `Seconds` is the length of the act, and `Strikes` the second at which it hits the enemy; in `Triumph`, the second at which the
    /// dragon snorts.
    /// </summary>
    private sealed record Act(float Seconds, float Strikes, params Way[] Ways);

    /// <summary>Seconds for which the flame burns, while it moves from the nearest enemies to the farthest.</summary>
    public const float FlameSeconds = 1.2f;

    // The dragon draws back, fire rises in its throat, and a flame sweeps over the enemy.
    private static readonly Act Flame = new(
        2.45f,
        0.95f,
        new(DragonLimb.Ahead, (0.5f, -11), (0.72f, -12), (0.9f, 9), (1.3f, 5), (2.1f, 7), (2.35f, -3)),
        new(DragonLimb.Up, (0.5f, 3), (0.72f, 4), (0.92f, -5), (2.1f, -2)),
        new(DragonLimb.Rear, (0.5f, 0.16f), (0.72f, 0.18f), (0.92f, -0.04f), (2.1f, 0.02f)),
        new(DragonLimb.Neck, (0.5f, 0.62f), (0.74f, 0.7f), (0.92f, -0.5f), (1.3f, -0.42f), (2.1f, -0.12f), (2.35f, 0.2f)),
        new(DragonLimb.Nape, (0.5f, 0.1f), (0.74f, 0.16f), (0.92f, -0.35f), (1.3f, -0.3f), (2.1f, 0), (2.35f, 0.1f)),
        new(DragonLimb.Head, (0.5f, 0.1f), (0.74f, 0.2f), (0.92f, -0.62f), (1.2f, -0.5f), (2.1f, 0.22f), (2.35f, 0.3f)),
        new(DragonLimb.Jaw, (0.5f, 0.1f), (0.74f, 0.18f), (0.88f, 0.78f), (1.5f, 0.7f), (2.1f, 0.8f), (2.25f, 0.2f)),
        new(DragonLimb.Wings, (0.5f, -0.42f), (0.74f, -0.5f), (0.95f, 0.4f), (1.25f, -0.1f), (1.6f, 0.3f), (1.95f, -0.1f), (2.1f, 0.25f)),
        new(DragonLimb.Spread, (0.5f, 0.22f), (0.74f, 0.25f), (0.95f, -0.1f)),
        new(DragonLimb.Tail, (0.5f, 0.5f), (0.74f, 0.55f), (0.95f, -0.25f), (1.4f, 0.3f), (1.9f, -0.1f), (2.2f, 0.3f)),
        new(DragonLimb.Breath, (0.6f, 2.6f), (0.76f, 2.8f), (1.2f, 0.6f), (2.1f, -1.4f)),
        new(DragonLimb.Fire, (0.2f, 0.6f), (0.6f, 1), (0.8f, 1), (0.95f, 0)),
        new(DragonLimb.FireRises, (0.2f, 0.1f), (0.8f, 0.82f), (2.4f, 0.82f))
    );

    // The dragon lifts a paw, and tears down the enemies before it.
    private static readonly Act Claw = new(
        1.6f,
        0.6f,
        new(DragonLimb.Ahead, (0.4f, -9), (0.48f, -9), (0.62f, 20), (0.9f, 17), (1.3f, -2)),
        new(DragonLimb.Up, (0.4f, 4), (0.62f, -5), (0.9f, -4)),
        new(DragonLimb.Rear, (0.4f, 0.3f), (0.48f, 0.32f), (0.62f, -0.05f), (0.9f, -0.04f)),
        new(DragonLimb.Neck, (0.4f, 0.4f), (0.48f, 0.42f), (0.62f, -0.45f), (0.9f, -0.3f)),
        new(DragonLimb.Head, (0.4f, 0.2f), (0.62f, -0.3f), (0.9f, -0.2f)),
        new(DragonLimb.Jaw, (0.3f, 0.45f), (0.5f, 0.5f), (0.7f, 0.65f), (0.85f, 0.05f)),
        new(DragonLimb.Paw, (0.38f, 15), (0.48f, 8), (0.6f, 48), (0.72f, 34), (0.95f, 30)),
        new(DragonLimb.PawUp, (0.38f, 44), (0.48f, 52), (0.6f, 18), (0.7f, 0), (0.95f, 0), (1.15f, 8), (1.4f, 0)),
        new(DragonLimb.Wings, (0.42f, -0.5f), (0.64f, 0.6f), (0.95f, 0.1f)),
        new(DragonLimb.Spread, (0.42f, 0.2f), (0.64f, -0.12f)),
        new(DragonLimb.Tail, (0.42f, -0.2f), (0.66f, 0.75f), (1, 0.5f)),
        new(DragonLimb.Breath, (0.4f, 1.6f), (0.7f, -0.6f))
    );

    // The dragon rears up, beats its wings, and comes down with all its weight.
    private static readonly Act Stamp = new(
        2.3f,
        1.22f,
        new(DragonLimb.Ahead, (0.2f, -5), (0.75f, -4), (1.05f, -4), (1.2f, 10), (1.6f, 4)),
        new(DragonLimb.Up, (0.2f, -6), (0.7f, 9), (1.05f, 10), (1.2f, -8), (1.38f, 2)),
        new(DragonLimb.Rear, (0.2f, -0.05f), (0.7f, 0.86f), (1.05f, 0.92f), (1.21f, -0.1f), (1.4f, 0.05f)),
        new(DragonLimb.Neck, (0.2f, -0.1f), (0.75f, 0.1f), (1.05f, 0.25f), (1.22f, -0.5f), (1.5f, -0.2f)),
        new(DragonLimb.Nape, (0.75f, -0.55f), (1.05f, -0.5f), (1.22f, -0.1f)),
        new(DragonLimb.Head, (0.2f, -0.2f), (0.75f, 0.42f), (1.05f, 0.36f), (1.22f, -0.34f), (1.5f, -0.1f)),
        new(DragonLimb.Jaw, (0.3f, 0.1f), (0.7f, 0.75f), (1.05f, 0.8f), (1.3f, 0.15f)),
        new(DragonLimb.Wings, (0.25f, -0.5f), (0.55f, 0.95f), (0.9f, -0.55f), (1.05f, -0.6f), (1.24f, 1), (1.6f, 0.1f)),
        new(DragonLimb.Spread, (0.25f, 0.2f), (0.9f, 0.3f), (1.22f, -0.1f)),
        new(DragonLimb.Tail, (0.7f, -0.1f), (1.05f, -0.12f), (1.28f, 0.7f), (1.6f, 0.2f)),
        new(DragonLimb.Hang, (0.2f, 0), (0.5f, 1), (1.05f, 1), (1.2f, 0)),
        new(DragonLimb.Paw, (0.5f, 2), (0.8f, 12), (1.05f, 6), (1.2f, 10), (1.6f, 6)),
        new(DragonLimb.PawUp, (0.5f, 8), (0.8f, 2), (1.05f, 14), (1.2f, 0)),
        new(DragonLimb.FarPaw, (0.5f, 12), (0.8f, 2), (1.05f, 10), (1.2f, 8), (1.6f, 4)),
        new(DragonLimb.FarPawUp, (0.5f, 2), (0.8f, 10), (1.05f, 12), (1.2f, 0)),
        new(DragonLimb.Breath, (0.7f, 1.8f), (1.1f, 2), (1.3f, -0.8f))
    );

    // The dragon beats its wings three times, and blows away the enemies before it.
    private static readonly Act Gale = new(
        2.4f,
        0.5f,
        new(DragonLimb.Ahead, (0.3f, -4), (1.7f, -6), (2, 2)),
        new(DragonLimb.Up, (0.3f, -3), (0.5f, 7), (0.75f, 0), (1, 8), (1.25f, 1), (1.5f, 8), (1.8f, -2)),
        new(DragonLimb.Rear, (0.35f, 0.2f), (1.5f, 0.3f), (1.85f, -0.03f)),
        new(DragonLimb.Neck, (0.4f, -0.2f), (1.6f, -0.3f), (2, 0.1f)),
        new(DragonLimb.Head, (0.4f, -0.1f), (1.6f, 0), (2, 0.1f)),
        new(DragonLimb.Jaw, (0.4f, 0.5f), (1.6f, 0.6f), (1.9f, 0.05f)),
        new(DragonLimb.Wings, (0.28f, -0.6f), (0.5f, 1.1f), (0.78f, -0.6f), (1, 1.15f), (1.28f, -0.6f), (1.5f, 1.15f), (1.85f, -0.15f)),
        new(DragonLimb.Spread, (0.3f, 0.2f), (1.5f, 0.15f)),
        new(DragonLimb.Tail, (0.5f, 0.35f), (0.78f, -0.1f), (1, 0.4f), (1.28f, -0.1f), (1.5f, 0.4f), (1.9f, 0)),
        new(DragonLimb.Hang, (0.45f, 0.6f), (1.5f, 0.7f), (1.75f, 0))
    );

    // The dragon leaps, beats its wings, and lands.
    private static readonly Act Flight = new(
        RaidBoss.FlightSeconds,
        0,
        new(DragonLimb.Rear, (0.25f, 0.22f), (0.9f, 0.16f), (1.2f, 0)),
        new(DragonLimb.Neck, (0.25f, -0.2f), (0.9f, -0.25f)),
        new(DragonLimb.Head, (0.25f, 0.05f), (0.9f, -0.1f)),
        new(DragonLimb.Wings, (0.1f, -0.5f), (0.32f, 1.1f), (0.55f, -0.6f), (0.78f, 1.1f), (1, -0.5f), (1.2f, 0.4f)),
        new(DragonLimb.Spread, (0.2f, 0.2f), (1, 0.2f)),
        new(DragonLimb.Tail, (0.3f, 0.4f), (0.9f, 0.5f)),
        new(DragonLimb.Hang, (0.2f, 1), (0.95f, 1), (1.2f, 0))
    );

    // The dragon has won. It roars, and settles down.
    private static readonly Act Triumph = new(
        3.4f,
        2.5f,
        new(DragonLimb.Ahead, (0.4f, -4), (1.5f, -5), (2.1f, 0)),
        new(DragonLimb.Up, (0.4f, 4), (1.5f, 5), (2.2f, -5), (2.9f, -4)),
        new(DragonLimb.Rear, (0.45f, 0.2f), (1.5f, 0.22f), (2, 0)),
        new(DragonLimb.Neck, (0.45f, 0.42f), (1.5f, 0.48f), (2.2f, -0.35f), (2.9f, -0.3f)),
        new(DragonLimb.Nape, (0.45f, 0.1f), (1.5f, 0.14f), (2.2f, -0.1f)),
        new(DragonLimb.Head, (0.45f, 0.5f), (1.5f, 0.56f), (2.2f, -0.16f), (2.5f, 0.02f), (2.9f, -0.1f)),
        new(DragonLimb.Jaw, (0.35f, 0.1f), (0.6f, 0.85f), (1.4f, 0.8f), (1.7f, 0)),
        new(DragonLimb.Lid, (2.3f, 0), (2.4f, 1), (3, 1), (3.1f, 0)),
        new(DragonLimb.Wings, (0.5f, -0.6f), (1.4f, -0.55f), (2.2f, 0.25f), (2.9f, 0.2f)),
        new(DragonLimb.Spread, (0.5f, 0.3f), (1.4f, 0.28f), (2.2f, -0.1f)),
        new(DragonLimb.Tail, (0.5f, 0.7f), (0.9f, 0.2f), (1.3f, 0.8f), (1.8f, 0.1f), (2.2f, 0.4f)),
        new(DragonLimb.Breath, (0.4f, 2.2f), (1.5f, -1), (2.2f, 1.6f), (2.6f, -1))
    );

    // The dragon is beaten, and falls.
    private static readonly Act End = new(
        9,
        0.9f,
        new(DragonLimb.Ahead, (0.3f, -8), (0.9f, 8), (9, 8)),
        new(DragonLimb.Up, (0.3f, 6), (0.85f, -17), (9, -17)),
        new(DragonLimb.Rear, (0.35f, 0.4f), (0.85f, -0.08f), (9, -0.08f)),
        new(DragonLimb.Neck, (0.35f, 0.5f), (0.95f, -0.85f), (9, -0.85f)),
        new(DragonLimb.Nape, (0.35f, 0.1f), (0.95f, 0.3f), (9, 0.3f)),
        new(DragonLimb.Head, (0.35f, 0.7f), (1, -0.1f), (9, -0.1f)),
        new(DragonLimb.Jaw, (0.3f, 0.85f), (0.7f, 0.8f), (1.1f, 0.15f), (9, 0.15f)),
        new(DragonLimb.Lid, (0.2f, 1), (9, 1)),
        new(DragonLimb.Wings, (0.35f, -0.5f), (0.95f, 1.2f), (9, 1.2f)),
        new(DragonLimb.Tail, (0.4f, 0.9f), (1, -0.1f), (9, -0.1f))
    );

    private static Act? Of(AnimationType act) =>
        act switch
        {
            AnimationType.Attack or AnimationType.SpecialAttack1 => Flame,
            AnimationType.SpecialAttack2 => Claw,
            AnimationType.SpecialAttack3 => Stamp,
            AnimationType.SpecialAttack4 => Gale,
            AnimationType.Move => Flight,
            AnimationType.Salute => Triumph,
            AnimationType.Defeat => End,
            _ => null,
        };

    /// <summary>Returns the length of an act; 0 for rest, which has no end.</summary>
    public static float SecondsOf(AnimationType act) => Of(act)?.Seconds ?? 0;

    /// <summary>Returns the seconds from the beginning of an act until it hits the enemy.</summary>
    public static float StrikesAfter(AnimationType act) => Of(act)?.Strikes ?? 0;

    /// <summary>Adds to each limb the value that it has at this second of the act.</summary>
    public static void Add(AnimationType act, float seconds, Span<float> limbs)
    {
        if (Of(act) is not { } one)
            return;
        foreach (var way in one.Ways)
            limbs[(int)way.Limb] += PlaceAt(way, seconds, one.Seconds);
    }

    private static float PlaceAt(Way way, float seconds, float end)
    {
        var (from, to) = ((At: 0f, To: 0f), (At: end, To: 0f));
        foreach (var place in way.Places)
        {
            if (place.At > seconds)
            {
                to = place;
                break;
            }
            from = place;
        }
        if (to.At <= from.At)
            return from.To;
        return float.Lerp(from.To, to.To, Ease.InOutSine.Apply(Math.Clamp((seconds - from.At) / (to.At - from.At), 0, 1)));
    }
}
