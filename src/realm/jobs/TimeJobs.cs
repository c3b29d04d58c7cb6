using NetworkMessage;

namespace Realm;

/// <summary>Work that takes time and is not collected yet.</summary>
[Kept]
public sealed class TimeJobs
{
    public readonly Dictionary<ObjectIdType, TimeJobData> Running = [];

    /// <summary>Jobs whose time is over, and which quests and events have already counted.</summary>
    public readonly HashSet<ObjectIdType> Counted = [];
}
