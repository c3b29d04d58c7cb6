namespace Realm;

/// <summary>Work that takes time and is not collected yet.</summary>
[Kept]
public sealed class TimeJobs
{
    public readonly Dictionary<ObjectIdType, TimeJobData> Running = [];

    /// <summary>Jobs that quests and events have already counted as done, since their time is over.</summary>
    public readonly HashSet<ObjectIdType> Counted = [];
}
