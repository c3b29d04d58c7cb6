namespace Verdanth;

/// <summary>
/// How a figure celebrates a victory with leaps. `Height` is the height of a leap in formation units, and `Seconds` its length. `Every` is
/// the time from the beginning of one leap to the beginning of the next, in seconds.
/// </summary>
public readonly record struct Joy(float Height, float Seconds, float Every)
{
    public static readonly Joy Leap = new(1.7f, 0.52f, 1.15f);

    /// <summary>A rider does not leap. His horse rears up on its hind legs instead.</summary>
    public static readonly Joy Rear = Leap with { Height = 0 };

    /// <summary>Beasts without a rider howl.</summary>
    public static readonly Joy Howl = new(0, 1.6f, 2.1f);
}
