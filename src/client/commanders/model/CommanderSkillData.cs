using DataCenter;
using LevelRow = DataCenter.CommanderSkillLevel.DataNode;

namespace Verdanth;

/// <summary>One skill of one commander. At level 0 it is locked.</summary>
public sealed class CommanderSkillData
{
    private int _level;

    public CommanderSkillData(string id, int ragePoint, int level)
    {
        Node = Tables.CommanderSkill.GetDataNode(id);
        if (Node is null)
            return;
        (RagePoint, IsValid) = (ragePoint, true);
        UpdateLevel(level);
    }

    public DataCenter.CommanderSkill.DataNode? Node { get; }

    /// <summary>The table row of the present level; null while the skill is locked.</summary>
    public LevelRow? LevelNode { get; private set; }

    public int RagePoint { get; }

    /// <summary>The grade that unlocks the skill; null for an awaken skill, and for one that was created by its id alone.</summary>
    public int? NeedGrade { get; init; }

    /// <summary>False when the awaken skill has replaced this one, or when the id is unknown.</summary>
    public bool IsValid { get; private set; }

    public string Id => Node?.Id ?? "";

    [Listed]
    public int TemplateId => Node?.TemplateId ?? 0;
    public ESkillType SkillType => Node?.SkillType ?? ESkillType.None;
    public ESkillAwakenType AwakenType => Node?.AwakenType ?? ESkillAwakenType.None;
    public bool IsAwaken => AwakenType != ESkillAwakenType.None;
    public string Icon => Node?.Icon ?? "";

    /// <summary>The id of the skill that this awaken skill replaces; empty when it replaces none.</summary>
    public string ChangeSkillId => Node?.ChangeCommanderSkillId ?? "";

    /// <summary>The id of the awaken skill that can replace this one; null when there is none.</summary>
    public string? AwakenAppliedSkillId =>
        Array
            .Find(Tables.CommanderSkill.DataList, row => row.AwakenType == ESkillAwakenType.Change && row.ChangeCommanderSkillId == Id)
            ?.Id;

    public string LevelId => LevelNode?.Id ?? "";

    [Listed]
    public string LevelSkillId => LevelNode?.SkillId ?? "";
    public int GodPower => LevelNode?.GodPower ?? 0;
    public string Name => StringTable.GetSkillNameString(Id) ?? "";
    public string Desc => StringTable.GetSkillDescString(LevelId) ?? "";

    private static DataTables Tables => DataContext.Tables;

    public int GetLevel() => _level;

    public bool IsUnlock() => _level > 0;

    public bool IsMaxLevel() => _level >= EGeneralSetting.CommanderSkillMaxLevel.GetNodeValue();

    /// <summary>Sets the level. Returns whether it has changed.</summary>
    public bool UpdateLevel(int level)
    {
        var isChanged = level != _level;
        _level = level;
        LevelNode = Tables.CommanderSkillLevel.GetDataNode(Id, level);
        return isChanged;
    }

    internal void Retire() => IsValid = false;

    /// <summary>
    /// Returns a line for each effect of the skill, with its values at all levels. The present level's value is highlighted. An awaken
    /// skill has no lines, and neither has one that it has replaced.
    /// </summary>
    public IEnumerable<string> GetPreviewLines()
    {
        if (IsAwaken || !IsValid)
            return [];
        return Tables
            .CommanderSkillLevel.DataList.Where(row => row.CommanderSkillId == Id)
            .SelectMany(GetValues)
            .GroupBy(static one => one.Key)
            .Select(values => GetPreviewLine([.. values]));
    }

    private readonly record struct PreviewValue(string Key, string NameId, bool IsPercent, string Value);

    private string GetPreviewLine(PreviewValue[] values)
    {
        var texts = values.Select(
            (one, index) =>
            {
                var text = one.IsPercent ? $"{one.Value}%" : one.Value;
                return index + 1 == _level ? $"<color=#000000><size=18>{text}</size></color> " : $"{text} ";
            }
        );
        return $"{StringTable.GetStatNameString(values[0].NameId)} : {string.Join("/ ", texts)}";
    }

    private static IEnumerable<PreviewValue> GetValues(LevelRow level)
    {
        if (string.IsNullOrEmpty(level.SkillId))
            return level.StatDataList.Select(static stat => OfStat(stat.StatId, stat.StatId, stat.StatValue));
        var functions = level.RefNodeBy_SkillId()?.FunctionSetList.SelectMany(static set => set.FunctionList) ?? [];
        return functions.Where(static function => function.IsVisible).Select(OfFunction);
    }

    private static PreviewValue OfFunction(DataCenter.SkillCore.FunctionNode function)
    {
        var row = function.RefNodeBy_Id();
        return row is { FunctionType: ESkillFunctionType.StatAdd or ESkillFunctionType.StatAdd_Toggle }
            ? OfStat(function.Id, row.FunctionArgument ?? "", function.Value)
            : new PreviewValue(function.Id, $"{row?.FunctionType}", IsPercent: false, function.Value);
    }

    private static PreviewValue OfStat(string key, string statId, string value) =>
        new(key, statId, Tables.Stat.GetDataNode(statId)?.StatUnit == EStatUnit.Percent, value);
}
