using System.Diagnostics.CodeAnalysis;

namespace Verdanth;

/// <summary>
/// A commander's skills. Grades unlock them, and statues raise their levels. A commander may also have an awaken skill, unlocked last.
/// </summary>
public sealed partial class CommanderData
{
    /// <summary>In the order of their slots, the awaken skill last.</summary>
    public IReadOnlyList<CommanderSkillData> SkillDataList { get; }

    /// <summary>The number of skill levels bought so far, for all skills together.</summary>
    public int TotalSkillLevelUpCount { get; private set; }

    public bool IsAwakening => AwakenSkill is { } skill && skill.IsUnlock();

    private CommanderSkillData? AwakenSkill => SkillDataList.FirstOrDefault(static skill => skill.IsAwaken);
    private IEnumerable<CommanderSkillData> NormalSkills => SkillDataList.Where(static skill => !skill.IsAwaken);

    public CommanderSkillData? GetSkillData(string? id) => SkillDataList.FirstOrDefault(skill => skill.Id == id);

    /// <summary>Returns the skill that the server's messages call by this number.</summary>
    public CommanderSkillData? GetSkillData(int index) =>
        GetSkillData(DataNode?.SkillList.FirstOrDefault(one => one.Index == index)?.SkillId);

    public int GetSkillLevel(string id) => GetSkillData(id)?.GetLevel() ?? 0;

    public bool IsExistAwakenSkillData() => AwakenSkill is not null;

    public bool TryGetAwakenSkillData([NotNullWhen(true)] out CommanderSkillData? skill)
    {
        skill = AwakenSkill;
        return skill is not null;
    }

    public bool IsNormalSkillsMaxLevelByGrade() => NormalSkills.All(static skill => !skill.IsUnlock() || skill.IsMaxLevel());

    public bool IsNormalSkillsMaxLevel() => NormalSkills.All(static skill => skill.IsMaxLevel());

    [Listed]
    public bool IsAllSkillsMaxLevel() => SkillDataList.All(static skill => skill.IsMaxLevel());

    /// <summary>True when an unlocked skill can still rise, or when only the awaken skill is left to unlock.</summary>
    public bool IsPossibleSkillLevelUp() =>
        !IsNormalSkillsMaxLevelByGrade() || IsNormalSkillsMaxLevel() && IsExistAwakenSkillData() && !IsAwakening;

    public bool HasPossibleSkillLevelUp() => IsPossibleSkillLevelUp() && IsOwned(GetSkillLevelUpItem());

    /// <summary>Returns the statues that the next skill level costs. `CommanderGrowthFeature` in the realm takes the same price.</summary>
    public ItemNormal? GetSkillLevelUpItem() => ItemOf(DataNode?.StatueDataNode.StuffId, GetSkillPrice(TotalSkillLevelUpCount + 1) ?? 0);

    public long GetTotalStatuesUntilMaxSkillLevels()
    {
        var total = 0L;
        for (var times = TotalSkillLevelUpCount + 1; GetSkillPrice(times) is { } price; times++)
            total += price;
        return total;
    }

    /// <summary>
    /// Gives the skill that the next grade unlocks, at level 1. At the highest grade, that grade counts as the next. Returns false when the
    /// grade unlocks none.
    /// </summary>
    [Listed]
    public bool TryGetNextGradeUnlockingSkill([NotNullWhen(true)] out CommanderSkillData? skill)
    {
        var grade = Math.Min(Grade + 1, GetMaxGrade());
        var slot = DataNode?.SkillList.OrderBy(static one => one.Index).FirstOrDefault(one => one.SkillNeedGrade == grade);
        skill = slot is null ? null : new CommanderSkillData(slot.SkillId, DataNode!.RagePoint, 1) { NeedGrade = grade };
        return skill is not null;
    }

    // Returns the price in statues of the skill level that is bought as number `times`; null beyond the last one.
    private long? GetSkillPrice(int times) =>
        Tables.CommanderSkillLevelUpCustomLoader.GetSkillLevelUpNode(times) is { } row
            ? Array.Find(row.NeedStuffList, need => need.Rarity == RarityType)?.Amount ?? 0
            : null;

    private static List<CommanderSkillData> MakeSkills(DataCenter.CommanderBasic.DataNode row)
    {
        var skills = row
            .SkillList.OrderBy(static slot => slot.Index)
            .Select(slot => new CommanderSkillData(slot.SkillId, row.RagePoint, 0) { NeedGrade = slot.SkillNeedGrade })
            .ToList();
        if (row.AwakenSkillNode is { } awaken)
            skills.Add(new CommanderSkillData(awaken.AwakenSkillId, row.RagePoint, 0));
        return skills;
    }

    private bool TakeSkills(NetworkMessage.CommanderData record)
    {
        var isChanged = SetSkillLevels(record.skillLevels);
        if (record.awakenLevel > 0 && AwakenSkill is { } awaken)
        {
            isChanged |= awaken.UpdateLevel(record.awakenLevel);
            if (awaken.AwakenType == ESkillAwakenType.Change)
                GetSkillData(awaken.ChangeSkillId)?.Retire();
        }
        return isChanged;
    }

    // Sets the levels of all skills but the awaken skill, and returns whether any has changed. A skill has at least level 1 once its grade
    // is reached, even before the server sends its level.
    private bool SetSkillLevels(IReadOnlyList<NetworkMessage.CommanderSkillLevel> told)
    {
        var isChanged = false;
        foreach (var skill in NormalSkills)
        {
            var level = told.FirstOrDefault(one => GetSkillData(one.index) == skill)?.level ?? 0;
            isChanged |= skill.UpdateLevel(Math.Max(level, Grade >= skill.NeedGrade ? 1 : 0));
        }
        return isChanged;
    }
}
