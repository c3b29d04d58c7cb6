using DataCenter;
using NetworkMessage;
using GatherRow = DataCenter.FieldObjectGather.DataNode;

namespace Verdanth;

/// <summary>How a troop's load grows at a gather point.</summary>
public enum EGatherProgressType
{
    /// <summary>One piece after the other, each in its time.</summary>
    TimeReference,

    /// <summary>At a rate.</summary>
    QuantityReference,
}

/// <summary>Whoever shows the progress at one gather point, with an updater of its own.</summary>
public interface IGatherUpdaterWrapper
{
    FieldObjectGatherUpdater GatherUpdater { get; }

    long GetGatherObjectId();
}

/// <summary>What the rows say of a gather point, and the refreshing of its details.</summary>
public static class FieldObjectGatherExtensions
{
    public static GatherRow? GetDataNode(EGatherObjectType type) =>
        DataContext.Tables.FieldObjectGather.DataList.FirstOrDefault(row => row.GatherObjectType == type);

    public static EGatherProgressType GetProgressType(this GatherRow row) =>
        row.LoadSpeed is null ? EGatherProgressType.TimeReference : EGatherProgressType.QuantityReference;

    /// <summary>Units a second, or seconds a piece.</summary>
    public static int GetIncreaseFactor(this GatherRow row) => row.LoadSpeed ?? row.LoadTime ?? 0;

    /// <summary>Names the research that is missing.</summary>
    public static Refusal? GetResearchRefusal(this IFieldObjectGather gather)
    {
        if (gather.DataNode?.GatherConditionNode is not { ConditionType: EGatherConditionType.Research } condition)
            return null;
        var needed = DataContext.Tables.ResearchLevel.GetDataNode(condition.ConditionLevelId);
        if (needed is null || ResearchManager.Instance.IsResearched(needed.ResearchId, condition.ConditionLevelId))
            return null;
        return new Refusal("ServerError_FailedTroopGatherNeedsResearch", StringTable.GetResearchNameString(needed.ResearchId) ?? "");
    }

    /// <summary>Empty for a point whose level the tables do not know.</summary>
    public static string GetName(IFieldObjectGather gather) =>
        gather.LevelDataNode is { } row ? GetName(row.GatherObjectType, row.Level) : "";

    /// <summary>As in "Level 3 Woodland".</summary>
    public static string GetName(EGatherObjectType type, int level) =>
        $"{StringTable.GetUIString("Level")} {level} {StringTable.GetGatherObjectNameString(type.ToString())}";

    /// <summary>False when no details came.</summary>
    public static Task<bool> RefreshGatherUpdater(this IGatherUpdaterWrapper wrapper) =>
        wrapper.GatherUpdater.SyncGahterData(wrapper.GetGatherObjectId());

    public static void StopGatherUpdater(this IGatherUpdaterWrapper wrapper) => wrapper.GatherUpdater.Reset();
}
