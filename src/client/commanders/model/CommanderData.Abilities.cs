using DataCenter;
using GroupRow = DataCenter.CommanderAbilityGroup.DataNode;

namespace Verdanth;

/// <summary>A commander's blessing and abilities. The abilities cost points, which come with levels and grades.</summary>
public sealed partial class CommanderData
{
    /// <summary>The abilities of all the commander's ability trees, tree by tree.</summary>
    public IReadOnlyList<CommanderAbilityData> AbilityDataList { get; }

    public int AbilityUsedPoint { get; private set; }
    public CommanderBlessingData BlessingData { get; private set; }

    public string BlessingId => DataNode?.BlessingId ?? "";

    [Listed]
    public int BlessingLevel => BlessingData.Level;

    public CommanderAbilityData? GetAbilityData(int templateId) => AbilityDataList.FirstOrDefault(one => one.TemplateId == templateId);

    public IEnumerable<string> GetAbilityGroupIds() => DataNode?.AbilityGroupList.Select(static one => one.AbilityGroupId) ?? [];

    public IEnumerable<GroupRow> GetAbilityGroupNodes() =>
        GetAbilityGroupIds().Select(Tables.CommanderAbilityGroup.GetDataNode).OfType<GroupRow>();

    public IEnumerable<CommanderAbilityData> GetAccumulateAbilities(string groupId) => AbilityDataList.Where(one => one.GroupId == groupId);

    /// <summary>Returns the points spent in an ability tree.</summary>
    public int GetAccumulateAbilityPoint(string groupId) =>
        GetAccumulateAbilities(groupId).Sum(static one => one.GetAccumulateAbilityPoint());

    [Listed]
    public int GetAccumulateAbilityCount(string groupId) => GetAccumulateAbilities(groupId).Count(static one => one.IsUnlock());

    /// <summary>Returns the points that a whole ability tree costs.</summary>
    public int GetTotalAbilityPoint(string groupId) => GetAccumulateAbilities(groupId).Sum(static one => one.GetPointsUpTo(one.MaxLevel));

    /// <summary>Whether all abilities that this one requires are learnt in full.</summary>
    public bool CanUnlockAbility(string abilityId) =>
        Tables.CommanderAbility.GetDataNode(abilityId) is { } row && row.ConditionList.All(before => IsUnlockAbility(before.AbilityId));

    /// <summary>
    /// Returns the steps that teach an ability in full, with all abilities that it requires: one entry for each level that is still
    /// missing, in an order that can be learnt.
    /// </summary>
    public List<CommanderAbilityData> GetWayTo(CommanderAbilityData ability)
    {
        List<CommanderAbilityData> way = [];
        Add(ability);
        return way;

        void Add(CommanderAbilityData one)
        {
            if (way.Contains(one))
                return;
            foreach (var condition in one.Node.ConditionList)
                if (AbilityDataList.FirstOrDefault(other => other.Id == condition.AbilityId) is { } earlier)
                    Add(earlier);
            way.AddRange(Enumerable.Repeat(one, one.MaxLevel - one.GetLevel()));
        }
    }

    /// <summary>Whether the ability is learnt in full.</summary>
    public bool IsUnlockAbility(string abilityId) =>
        AbilityDataList.Any(one => one.Id.Equals(abilityId, StringComparison.OrdinalIgnoreCase) && one.IsMaxLevel());

    /// <summary>Sets all abilities back to level 0, when the player has reset them.</summary>
    public void Reset_Abilities()
    {
        foreach (var ability in AbilityDataList)
            ability.UpdateLevel(0);
        _stats = null;
    }

    public int GetAvailableAbilityPoint() => CommanderStats.AbilityPointsAt(Tables, RarityType, Level, Grade);

    public int GetPreviousAbilityPoint() => CommanderStats.AbilityPointsAt(Tables, RarityType, PreviousLevel, Grade);

    public int GetRemainAbilityPoint() => GetAvailableAbilityPoint() - AbilityUsedPoint;

    public bool IsAbilityLockReleased() => Level >= DataNode?.AbilityUnlockLevel;

    public bool HasPossibleBlessingLevelUp() =>
        BlessingData.GetNextBlessingData() is { LevelUpCost: { } cost } next
        && Level >= next.RequiredCommanderLevel
        && StuffUtil.IsEnoughStuff(cost);

    /// <summary>Whether the player can raise a skill, the blessing or an ability right now.</summary>
    public bool IsGrowthable() =>
        HasPossibleSkillLevelUp() || HasPossibleBlessingLevelUp() || GetRemainAbilityPoint() > 0 && IsAbilityLockReleased();

    private static List<CommanderAbilityData> MakeAbilities(DataCenter.CommanderBasic.DataNode row) =>
        [
            .. row.AbilityGroupList.SelectMany(static group =>
                Tables
                    .CommanderAbility.DataList.Where(ability => ability.AbilityGroupId == group.AbilityGroupId)
                    .Select(static ability => new CommanderAbilityData(ability, 0))
            ),
        ];

    private bool TakeAbilities(NetworkMessage.CommanderData record)
    {
        var isChanged = false;
        foreach (var told in record.abilityList)
            if (GetAbilityData(told.templateId) is { } ability)
                isChanged |= ability.UpdateLevel(Math.Min(told.level, ability.MaxLevel));
        return isChanged;
    }

    private bool TakeBlessing(int level)
    {
        var isNews = BlessingData.IsValid ? !BlessingData.IsSame(BlessingId, level) : level > 0;
        if (isNews)
            BlessingData = new CommanderBlessingData(BlessingId, level);
        return isNews;
    }
}
