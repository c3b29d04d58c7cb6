namespace Realm;

/// <summary>The world's days, each named by the midnight in UTC with which it begins.</summary>
[Kept]
internal sealed class Calendar
{
    public DateTime Founded;

    /// <summary>The last day whose beginning the features were told of.</summary>
    public DateTime Today;

    /// <summary>How far the worlds' time is ahead of the machine's in every run, by command.</summary>
    public double SecondsAhead;

    /// <summary>When the world was last alive: nothing that is kept is later.</summary>
    public DateTime Latest;

    /// <summary>The machine's time at that moment.</summary>
    public DateTime LatestOfMachine;
}
