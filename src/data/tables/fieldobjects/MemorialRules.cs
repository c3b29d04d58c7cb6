namespace DataCenter;

/// <summary>What active memorials bring, for client and realm alike.</summary>
public static class MemorialRules
{
    /// <summary>The first step whose next level is out of reach, else the last one. Null for a kind without steps.</summary>
    public static FieldObjectMemorial.StatDataNode? GetStep(FieldObjectMemorial.DataNode kind, int activeCount) =>
        Array.Find(kind.StatDataList, step => step.NextLevelActiveCount is not { } needed || needed > activeCount)
        ?? kind.StatDataList.LastOrDefault();
}
