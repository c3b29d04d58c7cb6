using DataCenter;
using GatherRow = DataCenter.FieldObjectGather.DataNode;

namespace Verdanth;

/// <summary>How resources are gathered at a gather point.</summary>
public enum EGatherProgressType
{
    /// <summary>The resources are gathered one by one. `FieldObjectGather.LoadTime` gives the seconds that each one takes.</summary>
    TimeReference,

    /// <summary>The resources are gathered continuously. `FieldObjectGather.LoadSpeed` gives the amount gathered in a second.</summary>
    QuantityReference,
}

/// <summary>
/// Something that shows how much has been gathered at a gather point. Its `GatherUpdater` fetches and estimates the amounts.
/// </summary>
public interface IGatherUpdaterWrapper
{
    FieldObjectGatherUpdater GatherUpdater { get; }

    long GetGatherObjectId();
}

/// <summary>Looks up rows and names of gather points, and refreshes the progress that is shown of them.</summary>
public static class FieldObjectGatherExtensions
{
    public static GatherRow? GetDataNode(EGatherObjectType type) =>
        DataContext.Tables.FieldObjectGather.DataList.FirstOrDefault(row => row.GatherObjectType == type);

    public static EGatherProgressType GetProgressType(this GatherRow row) =>
        row.LoadSpeed is null ? EGatherProgressType.TimeReference : EGatherProgressType.QuantityReference;

    /// <summary>
    /// Returns the amount that is gathered in a second. If the resources are gathered one by one, returns the seconds that each one takes.
    /// </summary>
    public static int GetIncreaseFactor(this GatherRow row) => row.LoadSpeed ?? row.LoadTime ?? 0;

    /// <summary>Returns a refusal that names the missing research; null when the player may gather at the gather point.</summary>
    public static Refusal? GetResearchRefusal(this IFieldObjectGather gather)
    {
        if (gather.DataNode?.GatherConditionNode is not { ConditionType: EGatherConditionType.Research } condition)
            return null;
        var needed = DataContext.Tables.ResearchLevel.GetDataNode(condition.ConditionLevelId);
        if (needed is null || ResearchManager.Instance.IsResearched(needed.ResearchId, condition.ConditionLevelId))
            return null;
        return new Refusal("ServerError_FailedTroopGatherNeedsResearch", StringTable.GetResearchNameString(needed.ResearchId) ?? "");
    }

    /// <summary>Returns the gather point's name with its level; empty when the tables don't know the level.</summary>
    public static string GetName(IFieldObjectGather gather) =>
        gather.LevelDataNode is { } row ? GetName(row.GatherObjectType, row.Level) : "";

    /// <summary>Returns a text such as "Level 3 Woodland".</summary>
    public static string GetName(EGatherObjectType type, int level) =>
        $"{StringTable.GetUIString("Level")} {level} {StringTable.GetGatherObjectNameString(type.ToString())}";

    /// <summary>Fetches the gather point's details from the server, such as who gathers there. Returns false when none came.</summary>
    public static Task<bool> RefreshGatherUpdater(this IGatherUpdaterWrapper wrapper) =>
        wrapper.GatherUpdater.SyncGahterData(wrapper.GetGatherObjectId());

    public static void StopGatherUpdater(this IGatherUpdaterWrapper wrapper) => wrapper.GatherUpdater.Reset();
}
