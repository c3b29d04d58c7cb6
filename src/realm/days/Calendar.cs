namespace Realm;

/// <summary>The world's days, each named by the midnight in UTC with which it begins.</summary>
[Kept]
internal sealed class Calendar
{
    public DateTime Founded;

    /// <summary>The last day whose beginning the features were told of.</summary>
    public DateTime Today;

    /// <summary>How far the worlds' time is ahead of the machine's in every run: by command, or since that was set back.</summary>
    public double SecondsAhead;

    /// <summary>Nobody has seen a later time in this world, but for the minute after it.</summary>
    public DateTime Latest;
}
