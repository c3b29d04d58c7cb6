namespace Verdanth;

/// <summary>
/// How somebody shows that his side has won, in units of the formation and in seconds: how high he leaps, how long that takes, and how often he does it.
/// </summary>
public readonly record struct Joy(float Height, float Seconds, float Every)
{
    public static readonly Joy Leap = new(1.7f, 0.52f, 1.15f);

    /// <summary>A rider's horse, in place of a leap.</summary>
    public static readonly Joy Rear = Leap with { Height = 0 };

    /// <summary>Beasts without a rider.</summary>
    public static readonly Joy Howl = new(0, 1.6f, 2.1f);
}
