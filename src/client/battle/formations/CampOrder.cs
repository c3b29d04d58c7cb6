using System.Numerics;

namespace Verdanth;

/// <summary>
/// Finds the slots of figures around a camp's fire, which burns in the middle. Armies bring horses and engines, and sit farther apart than
/// monsters. Lengths are in formation units.
/// </summary>
public sealed class CampOrder(bool isArmys)
{
    private const float MonsterCampSize = 9;
    private const float ArmyRoomFactor = 1.3f;

    private static readonly Vector2 LeaderSeat = new(-3.5f, 0.2f);
    private static readonly Vector2[] GuardPosts = [new(5.3f, -2), new(-5.4f, -2.3f)];
    private static readonly Vector2[] Seats =
    [
        new(3.4f, 0.1f),
        new(1.9f, -2.6f),
        new(-2.1f, -2.5f),
        new(-6.4f, -1.1f),
        new(5.2f, 1.3f),
        new(-0.2f, -3.6f),
        new(3.8f, -3.4f),
        new(-4.2f, -3.4f),
        // Bands of monsters have too few figures to fill the seats from here on, but a player's army may fill them. Its siege engines get
        // the last seats.
        new(1.7f, -4.6f),
        new(-8.2f, 0.3f),
        new(7.4f, 1.6f),
        new(-2.1f, -4.6f),
        new(-6.3f, -2.9f),
        new(6.2f, -3),
        new(-7.4f, 1.5f),
        new(0, -2),
    ];

    // When all seats are taken, further figures sit behind the others. They are farther from the fire by this part of the distance from the
    // fire to the seat before them.
    private const float NextRing = 0.45f;

    private readonly float _room = isArmys ? ArmyRoomFactor : 1;

    /// <summary>The round ground of the camp, with its tents and horses.</summary>
    public static (Vector2 Middle, float Radius) Ground => (new(0, -0.8f), 11);

    public float Size => MonsterCampSize * _room;

    public Vector2 LeaderSlot => LeaderSeat * _room;

    /// <summary>Returns where the camp's guard stands after he has changed sides `number` times.</summary>
    public Vector2 FindPost(int number) => GuardPosts[number % GuardPosts.Length] * _room;

    public Vector2 FindSeat(int number) => Seats[number % Seats.Length] * (1 + number / Seats.Length * NextRing) * _room;
}
