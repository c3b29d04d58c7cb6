/*
 * Stands in for map objects by wrapping the server's summary data in the interfaces that callers
 * such as `MarchPlan` work with. Each class hands its data and its object type to
 * `FieldObjectSummaryBase`, then overrides what its kind needs: name, level, subtype or ownership.
 * Most properties read the data at each access. Names and costs that the server doesn't send are
 * found in the data tables by template id, and a missing row gives 0, 1 or null instead of an
 * error.
 */
using DataCenter;

namespace Verdanth;

// Summaries of troops, monsters, gather points and nests that may be too far away to be loaded.

public sealed class UserTroopSummary(UserTroopSummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.UserTroop),
        IFieldObjectUserTroop,
        IHasAlliance
{
    public string CharacterName => data.characterName;
    public int PrimaryCommanderId => data.commanderId;
    public int SecondaryCommanderId => data.subCommanderId;
    public long AllianceId => data.allianceId;
    public string AllianceInitial => data.allianceInitial;
    public override string Name => CharacterName;

    /// <summary>
    /// Ownership is decided by the object id, which `TroopManager` must know; the character's name
    /// and alliance play no part.
    /// </summary>
    protected override bool CheckMine() => TroopManager.Instance.IsMyTroop(GetObjectId());
}

public sealed class RallyObjectSummary(RallyObjectSummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.RallyTroop),
        IFieldObjectRally,
        IHasAlliance
{
    public int PrimaryCommanderId => data.commanderId;
    public int PrimaryCommanderLevel => data.commanderLevel;
    public string CharacterName => data.characterName;
    public long CharacterId => data.characterId;
    public long AllianceId => data.allianceId;
    public string AllianceInitial => data.allianceInitial;

    [Listed]
    public long TotalSoldierAmount => data.totalSoldierAmount;
    public ERallyStateType State => data.state;
    public override string Name => CharacterName;

    /// <summary>
    /// Unlike a user troop, a rally is matched by the character id in its data, not by its object
    /// id.
    /// </summary>
    protected override bool CheckMine() => MyCharacterContextManager.Instance.IsMyCharacter(CharacterId);
}

public sealed class NPCSummary(NPCSummaryData data) : FieldObjectSummaryBase(data, EFieldObjectType.NPC), IFieldObjectNPC, INeedActionPoint
{
    public int NpcTemplateId => data.templateId;
    public int NpcLevel => data.level;
    /// <summary>
    /// Looked up once, when the summary is created, and null if the template id has no entry.
    /// `NeedActionPoint` is then 0, as for a target that costs nothing.
    /// </summary>
    public NpcNodes? NpcNodes { get; } = NpcNodes.Find(data.templateId);
    public int NeedActionPoint => NpcNodes?.Node?.NeedActionPoint ?? 0;
    public override string Name => this.GetNpcName();

    public override int GetLevel() => NpcLevel;

    public override string GetSubTypeString() => this.GetNpcType().ToString();
}

public sealed class RallyNPCSummary(RallyNPCSummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.RallyNPC),
        IFieldObjectRallyNpc,
        INeedActionPoint
{
    public int RallyNpcTemplateId => data.templateId;

    [Listed]
    public ERallyNpcType RallyNpcType => data.rallyNpcType;
    public int NeedActionPoint => this.GetRallyNpcNode()?.ActionPoint ?? 0;
    public override string Name => this.GetRallyNpcName();
}

public sealed class RaidBossSummary(RaidBossSummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.RaidBoss),
        IFieldObjectRaidBoss
{
    public int RaidBossTemplateId => data.templateId;
    public override string Name => this.GetRaidBossName();
}

public sealed class GatherSummary(GatherObjectSummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.GatherObject),
        IFieldObjectGather
{
    public int LevelTemplateId => data.levelTemplateId;
    public GatherData GatherData => data.gatherData;
    public long TotalAmount => GatherData.amount;

    /// <summary>Always 0: the server's summary of a gather point doesn't tell which troop gathers there.</summary>
    public long GatheringTroopObjectId => 0;

    /// <summary>
    /// The first of two lookups: the level's id finds this row, and the row's gather type then
    /// finds `DataNode`. Level and subtype come from here too.
    /// </summary>
    public DataCenter.FieldObjectGatherLevel.DataNode? LevelDataNode =>
        DataContext.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(LevelTemplateId);

    /// <summary>
    /// Takes the first row with the level row's gather type. Without a level row no type matches,
    /// so the result is null.
    /// </summary>
    public DataCenter.FieldObjectGather.DataNode? DataNode =>
        Array.Find(DataContext.Tables.FieldObjectGather.DataList, row => row.GatherObjectType == LevelDataNode?.GatherObjectType);

    public override string Name => FieldObjectGatherExtensions.GetName(this);

    public override int GetLevel() => LevelDataNode?.Level ?? 1;

    public override string? GetSubTypeString() => LevelDataNode?.GatherObjectType.ToString();

    /// <summary>
    /// No gathering troop is known here, so the default names no owner. Where this default decides,
    /// `MarchPlan.ChangeRefusal` lets the march go on.
    /// </summary>
    protected override ERelationship GetDefaultRelationship() => ERelationship.None;
}

public sealed class MonsterNestSummary(MonsterNestSummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.MonsterNest),
        IFieldObjectMonsterNest,
        INeedActionPoint
{
    public int TemplateId => data.templateId;
    public int LevelTemplateId => data.levelTemplateId;
    /// <summary>
    /// The cost hangs on `TemplateId` alone, so nests that differ only in `LevelTemplateId` cost
    /// the same.
    /// </summary>
    public int NeedActionPoint => DataContext.Tables.FieldObjectMonsterNest.GetDataNodeByIndex(TemplateId)?.NeedActionPoint ?? 0;

    public override string Name => this.GetMonsterNestName();
}
