using DataCenter;
using LevelRow = DataCenter.CommanderAbilityLevel.DataNode;

namespace Verdanth;

/// <summary>One node of one commander's ability tree. At level 0 it is not learnt.</summary>
public sealed class CommanderAbilityData(DataCenter.CommanderAbility.DataNode row, int level)
{
    private int _level = level;

    public DataCenter.CommanderAbility.DataNode Node => row;

    [Listed]
    public DataCenter.CommanderAbilityGroup.DataNode? GroupNode => row.RefNodeBy_AbilityGroupId();

    /// <summary>The combat power gained by the last change of the level.</summary>
    [Listed]
    public int AddedGodPower { get; private set; }

    public string Id => row.Id;
    public int TemplateId => row.TemplateId;
    public string GroupId => row.AbilityGroupId;
    public int MaxLevel => row.MaxLevel;

    [Listed]
    public bool IsFirstNode => row.IsFirstNode;
    public string LevelId => GetLevelNode()?.Id ?? "";
    public int GodPower => GetLevelNode()?.GodPower ?? 0;
    public int AbilityPointCost => (GetLevelNode() ?? RowOf(1))?.AbilityPointCost ?? 0;
    public string Name => StringTable.GetAbilityNameString(Id) ?? "";
    public string Desc => StringTable.GetAbilityLevelDescString(LevelId) ?? "";

    [Listed]
    public string GroupName => GetGroupName(GroupId);

    public static string GetGroupName(string groupId) => StringTable.GetAbilityGroupNameString(groupId) ?? "";

    public static string GetGroupDesc(string groupId) => StringTable.GetAbilityGroupDescString(groupId) ?? "";

    public LevelRow? GetLevelNode() => RowOf(_level);

    public int GetLevel() => _level;

    public bool IsUnlock() => _level > 0;

    public bool IsMaxLevel() => _level >= MaxLevel;

    /// <summary>Sets the level. Returns whether it has changed.</summary>
    public bool UpdateLevel(int level)
    {
        if (level == _level)
            return false;
        var before = GodPower;
        _level = level;
        AddedGodPower = GodPower - before;
        return true;
    }

    /// <summary>Gives the description of the next level. At the last level it gives that of the present level, and returns false.</summary>
    public bool TryGetNextLevelDesc(out string text)
    {
        var next = IsMaxLevel() ? null : RowOf(_level + 1);
        text = next is null ? Desc : StringTable.GetAbilityLevelDescString(next.Id) ?? "";
        return next is not null;
    }

    /// <summary>Returns the points spent on this ability.</summary>
    public int GetAccumulateAbilityPoint() => GetPointsUpTo(_level);

    internal int GetPointsUpTo(int level) => Enumerable.Range(1, Math.Max(0, level)).Sum(one => RowOf(one)?.AbilityPointCost ?? 0);

    private LevelRow? RowOf(int level) => DataContext.Tables.CommanderAbilityLevel.GetDataNode(Id, level);
}
