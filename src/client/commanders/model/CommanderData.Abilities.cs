using GroupRow = DataCenter.CommanderAbilityGroup.DataNode;

namespace Verdanth;

/// <summary>A commander's ability trees, which levels and grades earn points for, and his blessing.</summary>
public sealed partial class CommanderData
{
    /// <summary>Tree after tree.</summary>
    public IReadOnlyList<CommanderAbilityData> AbilityDataList { get; }

    public int AbilityUsedPoint { get; private set; }
    public CommanderBlessingData BlessingData { get; private set; }

    public string BlessingId => DataNode?.BlessingId ?? "";
    public int BlessingLevel => BlessingData.Level;

    public CommanderAbilityData? GetAbilityData(int templateId) => AbilityDataList.FirstOrDefault(one => one.TemplateId == templateId);

    public IEnumerable<string> GetAbilityGroupIds() => DataNode?.AbilityGroupList.Select(static one => one.AbilityGroupId) ?? [];

    public IEnumerable<GroupRow> GetAbilityGroupNodes() =>
        GetAbilityGroupIds().Select(Tables.CommanderAbilityGroup.GetDataNode).OfType<GroupRow>();

    public IEnumerable<CommanderAbilityData> GetAccumulateAbilities(string groupId) => AbilityDataList.Where(one => one.GroupId == groupId);

    /// <summary>Points spent in a tree.</summary>
    public int GetAccumulateAbilityPoint(string groupId) =>
        GetAccumulateAbilities(groupId).Sum(static one => one.GetAccumulateAbilityPoint());

    [Listed]
    public int GetAccumulateAbilityCount(string groupId) => GetAccumulateAbilities(groupId).Count(static one => one.IsUnlock());

    /// <summary>Points that a whole tree costs.</summary>
    public int GetTotalAbilityPoint(string groupId) => GetAccumulateAbilities(groupId).Sum(static one => one.GetPointsUpTo(one.MaxLevel));

    /// <summary>All that must come before it are learnt in full.</summary>
    public bool CanUnlockAbility(string abilityId) =>
        Tables.CommanderAbility.GetDataNode(abilityId) is { } row && row.ConditionList.All(before => IsUnlockAbility(before.AbilityId));

    /// <summary>Each level that is to be learnt until the ability is known in full, with those before it, in an order that can be learnt.</summary>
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

    /// <summary>It is learnt in full.</summary>
    public bool IsUnlockAbility(string abilityId) =>
        AbilityDataList.Any(one => one.Id.Equals(abilityId, StringComparison.OrdinalIgnoreCase) && one.IsMaxLevel());

    /// <summary>The player has taken all points back.</summary>
    public void Reset_Abilities()
    {
        foreach (var ability in AbilityDataList)
            ability.UpdateLevel(0);
        _stats = null;
    }

    public int GetAvailableAbilityPoint() => GetAbilityPointsAt(Level);

    public int GetPreviousAbilityPoint() => GetAbilityPointsAt(PreviousLevel);

    public int GetRemainAbilityPoint() => GetAvailableAbilityPoint() - AbilityUsedPoint;

    public bool IsAbilityLockReleased() => Level >= DataNode?.AbilityUnlockLevel;

    public bool HasPossibleBlessingLevelUp() =>
        BlessingData.GetNextBlessingData() is { LevelUpCost: { } cost } next
        && Level >= next.RequiredCommanderLevel
        && StuffUtil.IsEnoughStuff(cost.StuffType, cost.StuffId, cost.StuffAmount);

    /// <summary>The player could raise a skill, the blessing or an ability right now.</summary>
    public bool IsGrowthable() =>
        HasPossibleSkillLevelUp() || HasPossibleBlessingLevelUp() || GetRemainAbilityPoint() > 0 && IsAbilityLockReleased();

    // Badges ask for all commanders whenever something was gained or spent.
    private int GetAbilityPointsAt(int level)
    {
        var points = 0;
        foreach (var row in Tables.CommanderLevel.DataList)
            if (row.Rarity == RarityType && row.Level <= level)
                points += row.GetAbilityPoint;
        foreach (var row in Tables.CommanderGrade.DataList)
            if (row.Rarity == RarityType && row.Grade <= Grade)
                points += row.GetAbilityPoint;
        return points;
    }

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
