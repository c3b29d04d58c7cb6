namespace Realm;

/// <summary>The world's days, each named by the midnight in UTC with which it begins.</summary>
[Kept]
internal sealed class Calendar
{
    public DateTime Founded;

    /// <summary>The last day whose beginning was announced to the features.</summary>
    public DateTime Today;

    /// <summary>
    /// By how many seconds the world's time is ahead of the machine's. Cheat commands set it, and it holds in later runs too.
    /// </summary>
    public double SecondsAhead;

    /// <summary>The world's time when it was last saved. Nothing that is saved happened later.</summary>
    public DateTime Latest;

    /// <summary>The time on the machine's clock when the world was last saved.</summary>
    public DateTime LatestOfMachine;
}
