namespace DataCenter;

/// <summary>The bonuses of awake memorials. Client and realm both use these rules.</summary>
public static class MemorialRules
{
    /// <summary>How many kinds of memorials a player can lock, so that they fall asleep last.</summary>
    public const int MostLocks = 1;

    /// <summary>Returns the bonus that this number of awake memorials gives; null for a kind of memorial without bonuses.</summary>
    public static FieldObjectMemorial.StatDataNode? GetStep(FieldObjectMemorial.DataNode kind, int activeCount) =>
        Array.Find(kind.StatDataList, step => step.NextLevelActiveCount is not { } needed || needed > activeCount)
        ?? kind.StatDataList.LastOrDefault();
}
