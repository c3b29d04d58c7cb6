using DataCenter;
using CommanderRow = DataCenter.CommanderBasic.DataNode;
using GradeRow = DataCenter.CommanderGrade.DataNode;
using LevelRow = DataCenter.CommanderLevel.DataNode;

namespace Verdanth;

public enum ECommanderSummonType : short
{
    Summoned,
    Unsummon,
}

/// <summary>
/// A commander: one of the player's, kept by `CommanderManager`, or a temporary one, made for a portrait or a report. One with an unknown
/// id has empty texts and no skills.
/// </summary>
public sealed partial class CommanderData
{
    /// <summary>Creates an owned commander from the server's data.</summary>
    public CommanderData(NetworkMessage.CommanderData record)
        : this(Tables.CommanderBasic.GetDataNodeByIndex(record.templateId)) => SummonCommander(record);

    /// <summary>Creates a commander of this level and grade 1, whatever the player's own has reached.</summary>
    public CommanderData(string id, int level)
        : this(Tables.CommanderBasic.GetDataNode(id)) => SetUp(level, 1);

    /// <summary>
    /// Creates a commander as seen on the map or in a report. With `isMine`, the grade is that of the player's own commander, if there is
    /// one.
    /// </summary>
    public CommanderData(int templateId, int level, bool isMine, int grade)
        : this(Tables.CommanderBasic.GetDataNodeByIndex(templateId))
    {
        var own = isMine ? CommanderManager.Instance.GetCommander(templateId) : null;
        SetUp(level, own?.Grade ?? grade);
    }

    private CommanderData(CommanderRow? row)
    {
        DataNode = row;
        SkillDataList = row is null ? [] : MakeSkills(row);
        AbilityDataList = row is null ? [] : MakeAbilities(row);
    }

    public CommanderRow? DataNode { get; }
    public ECommanderSummonType SummonType { get; private set; } = ECommanderSummonType.Unsummon;

    /// <summary>Whether the player has summoned the commander with statues since the login. False for commanders from chests.</summary>
    public bool IsNew { get; set; }

    public ECommanderStateType State { get; private set; }

    /// <summary>Whether the commander is on the map with a troop.</summary>
    public bool IsOut => State == ECommanderStateType.InField;

    /// <summary>The commander's duty on the city's wall.</summary>
    public ECommanderRoleType RoleType { get; internal set; }

    public EBuildingType DeployedBuildingType { get; private set; }
    public int Level { get; private set; }
    public int Grade { get; private set; }
    public long AccumulatedExp { get; private set; }

    /// <summary>
    /// The level before the server's last update. Screens compare this and the other previous values with the present ones to show what was
    /// gained.
    /// </summary>
    public int PreviousLevel { get; private set; }
    public long PreviousAccumulatedExp { get; private set; }
    public long PreviousExp { get; private set; }

    public string Id => DataNode?.Id ?? "";
    public int TemplateId => DataNode?.TemplateId ?? 0;
    public ERarityType RarityType => DataNode?.Rarity ?? ERarityType.Normal;
    public int DisplayOrder => DataNode?.DisplayOrder ?? 0;

    [Listed]
    public bool IsUserCommander => DataNode?.UseAble ?? false;

    [Listed]
    public int OpenNeedDate => DataNode?.OpenNeedDate ?? 0;
    public string FacePortraitPath => DataNode?.FacePortraitPath ?? "";

    [Listed]
    public string FullPortraitPath => DataNode?.FullPortraitPath ?? "";

    [Listed]
    public string BackgroundPath => DataNode?.BackgroundImagePath ?? "";
    public string Name => StringTable.GetCommanderNameString(Id) ?? "";
    public string SubName => StringTable.GetCommanderSubNameString(Id) ?? "";
    public bool IsSummoned => SummonType == ECommanderSummonType.Summoned;

    /// <summary>The experience gained since the present level was reached.</summary>
    public long Exp => AccumulatedExp - (GetLevelNode(Level)?.AccumulatedExp ?? 0);

    private static DataTables Tables => DataContext.Tables;

    private IEnumerable<LevelRow> LevelRows => Tables.CommanderLevel.DataList.Where(row => row.Rarity == RarityType);
    private IEnumerable<GradeRow> GradeRows => Tables.CommanderGrade.DataList.Where(row => row.Rarity == RarityType);

    public void SummonCommander(NetworkMessage.CommanderData record)
    {
        SummonType = ECommanderSummonType.Summoned;
        UpdateCommander(record);
    }

    /// <summary>Takes over the server's data. Returns whether anything has changed that badges depend on.</summary>
    public bool UpdateCommander(NetworkMessage.CommanderData record)
    {
        var before = Growth;
        (PreviousExp, PreviousLevel, PreviousAccumulatedExp) = (Exp, Level, AccumulatedExp);
        (Grade, Level, AccumulatedExp) = (record.grade, record.level, record.accumulatedLevelExp);
        (State, DeployedBuildingType) = (record.state, record.deployBuilding);
        (AbilityUsedPoint, TotalSkillLevelUpCount) = (record.abilityUsedPoint, record.skillLevelUpTimes);

        var isChanged = before != Growth;
        isChanged |= TakeSkills(record);
        isChanged |= TakeBlessing(record.blessLevel);
        isChanged |= TakeAbilities(record);
        _stats = null;
        return isChanged;
    }

    private (int, int, long, EBuildingType, int, int) Growth =>
        (Grade, Level, AccumulatedExp, DeployedBuildingType, AbilityUsedPoint, TotalSkillLevelUpCount);

    private void SetUp(int level, int grade)
    {
        (Level, Grade, State) = (level, grade, ECommanderStateType.InField);
        SetSkillLevels([]);
        BlessingData = new CommanderBlessingData(BlessingId, 1);
    }

    /// <summary>Returns the table row of a level for this commander's rarity; null when there is no such level.</summary>
    public LevelRow? GetLevelNode(int level) => Tables.CommanderLevel.GetDataNode(RarityType, level);

    /// <summary>Returns the experience between the start of the present level and the next one; 0 at the last level.</summary>
    public long GetRequiredExp() => GetRequiredExp(Level, Level + 1);

    public long GetRequiredExp(int prevLevel, int nextLevel) =>
        GetLevelNode(prevLevel) is { } from && GetLevelNode(nextLevel)?.AccumulatedExp is { } to ? to - (from.AccumulatedExp ?? 0) : 0;

    public long GetRequiredExpToReachMaxLevelInGrade() =>
        LevelRows.LastOrDefault(row => row.NeedGrade == Grade)?.AccumulatedExp is { } last ? last - AccumulatedExp : 0;

    public bool IsMaxLevel() => GetRequiredExp() == 0;

    /// <summary>Whether the commander can't reach another level: either there is none, or it needs a higher grade.</summary>
    public bool IsMaxLevelByGrade() => IsMaxLevel() || Grade < GetLevelNode(Level + 1)?.NeedGrade;

    /// <summary>The id of the toast that says why the commander can't gain levels; null when levels can be gained.</summary>
    [RowOf("UIToast")]
    public string? LevelUpRefusal =>
        this switch
        {
            _ when IsMaxLevel() => "CommanderLevelUp_MaxLevel",
            _ when IsMaxLevelByGrade() => "CommanderLevelUp_LevelLimit",
            _ => null,
        };

    /// <summary>
    /// Returns the progress to the next level, such as "120/500". At the highest level that the commander can reach now, both numbers are
    /// the experience that this level took.
    /// </summary>
    public string GetExpProgressString()
    {
        if (!IsMaxLevelByGrade())
            return $"{Exp.ToThousandSeperated()}/{GetRequiredExp().ToThousandSeperated()}";
        if (GetLevelNode(Level)?.AccumulatedExp - GetLevelNode(Level - 1)?.AccumulatedExp is not { } span)
            return "";
        return $"{span.ToThousandSeperated()}/{span.ToThousandSeperated()}";
    }

    public float GetExpProgressRatio() => IsMaxLevelByGrade() ? 1 : Math.Clamp((float)Exp / GetRequiredExp(), 0, 1);

    public int GetMaxLevel() => LevelRows.Max(static row => (int?)row.Level) ?? 0;

    public int GetMaxLevelInCurGrade() => GetGradeNode(Grade + 1)?.NeedLevel ?? GetMaxLevel();

    /// <summary>Returns the table row of a grade for this commander's rarity; null when there is no such grade.</summary>
    public GradeRow? GetGradeNode(int grade) => Tables.CommanderGrade.GetDataNode(RarityType, grade);

    public int GetMaxGrade() => GradeRows.Max(static row => (int?)row.Grade) ?? 0;

    [Listed]
    public GradeRow? GetMaxGradeNode() => GetGradeNode(GetMaxGrade());

    public bool IsMaxGrade() => IsMaxGrade(Grade);

    public bool IsMaxGrade(int grade) => grade >= GetMaxGrade();

    [Listed]
    public bool IsMaxGradeAndMaxLevel() => IsMaxGrade() && IsMaxLevel();

    public bool CanUpgradeNextGrade() => Level >= GetGradeNode(Grade + 1)?.NeedLevel;

    public bool IsPossibleRegisterSubCommander() => Stats.CanLeadSubCommander;

    public int GetMinGradeCanUseSubCommander() => GradeRows.FirstOrDefault(static row => row.SubCommanderPossible)?.Grade ?? 0;

    /// <summary>Returns what the next grade costs; null when it has no price.</summary>
    public ItemNormal? GetGradeUpItem() => GetGradeNode(Grade)?.GradeUpCostNode is { } cost ? ItemOf(cost.StuffId, cost.StuffAmount) : null;

    /// <summary>Returns the statues that it takes to summon this commander.</summary>
    public ItemNormal? GetSummonStatueItem() => ItemOf(DataNode?.StatueDataNode.StuffId, DataNode?.SummonNeedStatueAmount ?? 0);

    /// <summary>
    /// Returns the common statues that can be exchanged for this commander's own, with the amount that the player has. Null when none can.
    /// </summary>
    public ItemNormal? GetCommonStatueItem() =>
        DataNode?.CommonStatueDataNode?.StuffId is { } id ? ItemOf(id, StuffUtil.GetAmount(EStuffType.Item, id)) : null;

    public bool CanSummon() => !IsSummoned && IsOwned(GetSummonStatueItem());

    private static bool IsOwned(ItemNormal? cost) => cost is not null && StuffUtil.IsEnoughStuff(EStuffType.Item, cost.Id, cost.Amount);

    private static ItemNormal? ItemOf(string? id, long amount) =>
        Tables.ItemNormal.GetDataNode(id ?? "") is { } row ? new ItemNormal(row, ObjectIdType.Null, amount) : null;
}
