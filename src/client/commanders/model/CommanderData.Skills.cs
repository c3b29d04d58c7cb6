using System.Diagnostics.CodeAnalysis;
using NetworkMessage;

namespace Verdanth;

/// <summary>A commander's skills: grades unlock them, statues raise them, and at last one may awaken.</summary>
public sealed partial class CommanderData
{
    /// <summary>In the order of their slots, the awaken skill last.</summary>
    public IReadOnlyList<CommanderSkillData> SkillDataList { get; }

    /// <summary>Skill levels bought so far, whichever skill they went to.</summary>
    public int TotalSkillLevelUpCount { get; private set; }

    public bool IsAwakening => AwakenSkill is { } skill && skill.IsUnlock();

    private CommanderSkillData? AwakenSkill => SkillDataList.FirstOrDefault(static skill => skill.IsAwaken);
    private IEnumerable<CommanderSkillData> NormalSkills => SkillDataList.Where(static skill => !skill.IsAwaken);

    public CommanderSkillData? GetSkillData(string? id) => SkillDataList.FirstOrDefault(skill => skill.Id == id);

    /// <summary>By the number that the server names it with.</summary>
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

    /// <summary>An unlocked skill can still rise, or the awakening is next.</summary>
    public bool IsPossibleSkillLevelUp() =>
        !IsNormalSkillsMaxLevelByGrade() || IsNormalSkillsMaxLevel() && IsExistAwakenSkillData() && !IsAwakening;

    public bool HasPossibleSkillLevelUp() => IsPossibleSkillLevelUp() && IsOwned(GetSkillLevelUpItem());

    /// <summary>The statues that the next skill level costs.</summary>
    public ItemNormal? GetSkillLevelUpItem() => ItemOf(DataNode?.StatueDataNode.StuffId, GetSkillPrice(TotalSkillLevelUpCount + 1) ?? 0);

    public long GetTotalStatuesUntilMaxSkillLevels()
    {
        var total = 0L;
        for (var times = TotalSkillLevelUpCount + 1; GetSkillPrice(times) is { } price; times++)
            total += price;
        return total;
    }

    /// <summary>The skill that the next grade unlocks, at level 1.</summary>
    [Listed]
    public bool TryGetNextGradeUnlockingSkill([NotNullWhen(true)] out CommanderSkillData? skill)
    {
        var grade = Math.Min(Grade + 1, GetMaxGrade());
        var slot = DataNode?.SkillList.OrderBy(static one => one.Index).FirstOrDefault(one => one.SkillNeedGrade == grade);
        skill = slot is null ? null : new CommanderSkillData(slot.SkillId, DataNode!.RagePoint, 1) { NeedGrade = grade };
        return skill is not null;
    }

    // Null beyond the last level that can be bought.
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

    // A grade opens its skill at once, before the server tells a level of it.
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
