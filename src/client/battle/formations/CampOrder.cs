using System.Numerics;

namespace Verdanth;

/// <summary>
/// Where everybody is around a camp's fire, which burns in the middle. Armies bring horses and engines, and sit farther apart than
/// monsters.
/// </summary>
public sealed class CampOrder(bool isArmys)
{
    private const float UsualSize = 9;
    private const float ArmysRoom = 1.3f;

    private static readonly Vector2 ChiefsSeat = new(-3.5f, 0.2f);
    private static readonly Vector2[] Posts = [new(5.3f, -2), new(-5.4f, -2.3f)];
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
        // An army's, in a second ring; the last ones are for its engines. Whoever finds no seat is in his tent.
        new(1.7f, -4.6f),
        new(-8.2f, 0.3f),
        new(7.4f, 1.6f),
        new(-2.1f, -4.6f),
        new(-6.3f, -2.9f),
        new(6.2f, -3),
        new(-7.4f, 1.5f),
        new(0, -2),
    ];

    // Who finds no seat stands so much farther out.
    private const float NextRing = 0.45f;

    private readonly float _room = isArmys ? ArmysRoom : 1;

    /// <summary>With its tents and horses.</summary>
    public static (Vector2 Middle, float Radius) Ground => (new(0, -0.8f), 11);

    public float Size => UsualSize * _room;

    public Vector2 Chief => ChiefsSeat * _room;

    /// <summary>Where somebody keeps watch, on one side and then on the other.</summary>
    public Vector2 FindPost(int number) => Posts[number % Posts.Length] * _room;

    public Vector2 FindSeat(int number) => Seats[number % Seats.Length] * (1 + number / Seats.Length * NextRing) * _room;
}
