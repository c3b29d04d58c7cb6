using DataCenter;
using NetworkMessage;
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

    /// <summary>Null while it is locked.</summary>
    public LevelRow? LevelNode { get; private set; }

    public int RagePoint { get; }

    /// <summary>The grade at which its commander gets it; null for a skill that was made without one.</summary>
    public int? NeedGrade { get; init; }

    /// <summary>False once an awakening has taken its place, and for a skill that no table knows.</summary>
    public bool IsValid { get; private set; }

    public string Id => Node?.Id ?? "";

    [Listed]
    public int TemplateId => Node?.TemplateId ?? 0;
    public ESkillType SkillType => Node?.SkillType ?? ESkillType.None;
    public ESkillAwakenType AwakenType => Node?.AwakenType ?? ESkillAwakenType.None;
    public bool IsAwaken => AwakenType != ESkillAwakenType.None;
    public string Icon => Node?.Icon ?? "";

    /// <summary>The skill that this awaken skill takes the place of.</summary>
    public string ChangeSkillId => Node?.ChangeCommanderSkillId ?? "";

    /// <summary>The awaken skill that can take this one's place; null when there is none.</summary>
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

    /// <summary>True when that is another level.</summary>
    public bool UpdateLevel(int level)
    {
        var isChanged = level != _level;
        _level = level;
        LevelNode = Tables.CommanderSkillLevel.GetDataNode(Id, level);
        return isChanged;
    }

    internal void Retire() => IsValid = false;

    /// <summary>A line for each thing that it does, with the values of all levels; the present one stands out.</summary>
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
