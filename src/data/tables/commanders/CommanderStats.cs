using System.Globalization;

namespace DataCenter;

/// <summary>
/// What one commander adds to a troop at his present level, grade, skills and abilities. Client and servers reckon by it alike.
/// </summary>
public sealed class CommanderStats
{
    private const string ActionPointStat = "ActionPoint_Decrease";

    private readonly record struct Entry(Stat.DataNode Row, float Value);

    private readonly Entry[] _skills;
    private readonly Entry[] _abilities;
    private readonly CommanderGrade.DataNode? _grade;

    /// <summary>The rows are those of the levels reached. A skill that an awakening has retired still gives its stats, but no saving.</summary>
    public CommanderStats(
        DataTables tables,
        ERarityType rarity,
        int level,
        int grade,
        IReadOnlyList<(CommanderSkillLevel.DataNode Row, bool IsRetired)> skills,
        IEnumerable<CommanderAbilityLevel.DataNode> abilities
    )
    {
        _grade = tables.CommanderGrade.GetDataNode(rarity, grade);
        _skills = Read(tables, skills.SelectMany(static skill => ValuesOf(skill.Row)));
        _abilities = Read(tables, abilities.SelectMany(static row => row.StatDataList).Select(static one => (one.StatId, one.StatValue)));
        var levelRow = tables.CommanderLevel.GetDataNode(rarity, level);
        LevelTroops = TroopsOf(levelRow);
        GrownGodPower =
            (levelRow?.GodPower ?? 0)
            + skills.Where(static skill => !skill.IsRetired).Sum(static skill => skill.Row.GodPower)
            + abilities.Sum(static row => row.GodPower);

        ActiveSkill = skills.Select(static skill => skill.Row.RefNodeBy_SkillId()).LastOrDefault(static skill => skill is not null);

        // Of the skills only the best counts; abilities add up.
        var valid = Read(tables, skills.Where(static skill => !skill.IsRetired).SelectMany(static skill => ValuesOf(skill.Row)));
        var bestSkill = valid.Where(static one => one.Row.Id == ActionPointStat).Select(static one => one.Value).Append(0).Max();
        ActionPointDecrease = (int)bestSkill + (int)GetAbilityValue(ActionPointStat);
    }

    /// <summary>Soldiers that the commander's level lets him lead.</summary>
    public int LevelTroops { get; }

    /// <summary>The power of his level, skills and abilities.</summary>
    public int GrownGodPower { get; }

    /// <summary>Action points saved on each attack that costs some.</summary>
    public int ActionPointDecrease { get; }

    /// <summary>What full rage sets off: his first skill, or the awakened one in its place.</summary>
    public SkillCore.DataNode? ActiveSkill { get; }

    public bool CanLeadSubCommander => _grade?.SubCommanderPossible ?? false;

    /// <summary>As a server keeps the commander; null for one that no table knows.</summary>
    public static CommanderStats? Of(DataTables tables, CommanderData record)
    {
        if (tables.CommanderBasic.GetDataNodeByIndex(record.templateId) is not { } row)
            return null;
        var awakening = record.awakenLevel > 0 ? row.AwakenSkillNode?.RefNodeBy_AwakenSkillId() : null;
        var retired = awakening is { AwakenType: ESkillAwakenType.Change } ? awakening.ChangeCommanderSkillId : null;
        List<(CommanderSkillLevel.DataNode, bool)> skills = [];
        foreach (var skill in row.SkillList)
        {
            var learnt = record.skillLevels.Find(one => one.index == skill.Index)?.level ?? 0;
            AddSkill(skill.SkillId, Math.Max(learnt, record.grade >= skill.SkillNeedGrade ? 1 : 0));
        }
        if (awakening is not null)
            AddSkill(awakening.Id, record.awakenLevel);
        var abilities = record.abilityList.Select(one =>
            tables.CommanderAbilityLevel.GetDataNode(tables.CommanderAbility.GetDataNodeByIndex(one.templateId)?.Id ?? "", one.level)
        );
        return new CommanderStats(
            tables,
            row.Rarity,
            record.level,
            record.grade,
            skills,
            abilities.OfType<CommanderAbilityLevel.DataNode>()
        );

        void AddSkill(string id, int level)
        {
            if (tables.CommanderSkillLevel.GetDataNode(id, level) is { } reached)
                skills.Add((reached, id == retired));
        }
    }

    public static int TroopsOf(CommanderLevel.DataNode? level) =>
        level
            ?.StatDataList.Where(static one => one.RefNodeBy_StatId()?.StatType == EStatType.Troops)
            .Sum(static one => (int)Parse(one.StatValue))
        ?? 0;

    /// <summary>Soldiers that the commander's grade adds, at the head of a troop or as its second.</summary>
    public long GetGradeTroops(bool isPrimaryCommander) =>
        (long)Parse(isPrimaryCommander ? _grade?.MainStatDataNode.StatValue : _grade?.SubStatDataNode.StatValue);

    /// <summary>Without a kind of target every stat of the type counts. `specificTarget` leaves out those that hold for all targets.</summary>
    public float GetSkillValue(EStatType type, EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Sum(_skills, type, targetType, targetId, specificTarget);

    public float GetAbilityValue(EStatType type, EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Sum(_abilities, type, targetType, targetId, specificTarget);

    public float GetAbilityAndSkillValue(
        EStatType type,
        EStatTargetType targetType = default,
        string targetId = "",
        bool specificTarget = false
    ) => GetAbilityValue(type, targetType, targetId, specificTarget) + GetSkillValue(type, targetType, targetId, specificTarget);

    public float GetSkillValue(string statId) => Sum(_skills, statId);

    public float GetAbilityValue(string statId) => Sum(_abilities, statId);

    public float GetAbilityAndSkillValue(string statId) => GetAbilityValue(statId) + GetSkillValue(statId);

    public float GetTotalMoveSpeedUpStatValue(EUnitCategory category) =>
        Balance(EStatType.MoveSpeedUp, EStatType.MoveSpeedDown, EStatTargetType.UnitCategory, category.ToString(), specificTarget: false);

    /// <summary>Per cent of attack, defence and health together; a loss in one of them takes nothing from the others.</summary>
    public float GetTotalTroopsADH(EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Math.Max(0, Balance(EStatType.TroopsAttackUp, EStatType.TroopsAttackDown, targetType, targetId, specificTarget))
        + Math.Max(0, Balance(EStatType.TroopsDefenceUp, EStatType.TroopsDefenceDown, targetType, targetId, specificTarget))
        + Math.Max(0, Balance(EStatType.TroopsHealthUp, EStatType.TroopsHealthDown, targetType, targetId, specificTarget));

    private float Balance(EStatType up, EStatType down, EStatTargetType targetType, string targetId, bool specificTarget) =>
        GetAbilityAndSkillValue(up, targetType, targetId, specificTarget)
        - GetAbilityAndSkillValue(down, targetType, targetId, specificTarget);

    private static float Sum(Entry[] entries, string statId) => entries.Where(one => one.Row.Id == statId).Sum(static one => one.Value);

    private static float Sum(Entry[] entries, EStatType type, EStatTargetType targetType, string targetId, bool specificTarget)
    {
        var sum = 0f;
        foreach (var (row, value) in entries)
            if (row.StatType == type && IsFor(row.TargetDataNode, targetType, targetId, specificTarget))
                sum += value;
        return sum;
    }

    private static bool IsFor(Stat.TargetDataNode? target, EStatTargetType targetType, string targetId, bool specificTarget)
    {
        if (targetType == EStatTargetType.None)
            return true;
        if (target is null)
            return !specificTarget;
        return target.TargetType == targetType && target.TargetId.Equals(targetId, StringComparison.OrdinalIgnoreCase);
    }

    private static IEnumerable<(string, string)> ValuesOf(CommanderSkillLevel.DataNode skill) =>
        skill.StatDataList.Select(static one => (one.StatId, one.StatValue));

    private static Entry[] Read(DataTables tables, IEnumerable<(string StatId, string Value)> stats)
    {
        List<Entry> entries = [];
        foreach (var (statId, value) in stats)
            if (tables.Stat.GetDataNode(statId) is { } row)
                entries.Add(new Entry(row, (float)Parse(value)));
        return [.. entries];
    }

    internal static double Parse(string? text) =>
        double.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out var value) ? value : 0;
}
