using System.Numerics;

namespace NetworkMessage;

/// <summary>The most important data of an object on the map, for lists and warnings. Each subclass stands for one kind of object.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectSummaryData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
    /// <summary>
    /// The troops and scouts that are on their way to the object. Only told for the player's own city and troops, and for the places where
    /// these troops stay.
    /// </summary>
    [Copied(FieldCopy.Left)] public List<TargetOnMeDetailData> targetOnMeDetail;
}

/// <summary>The most important data of a city.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CitySummaryData : FieldObjectSummaryData
{
    public long characterId;
    public string characterName;
    public byte characterImage;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
}

/// <summary>The most important data of a player's troop.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UserTroopSummaryData : FieldObjectSummaryData
{
    public long characterId;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
    public int commanderId;
    public int subCommanderId;
}

/// <summary>The most important data of an alliance building.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceBuildingSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
    public EConstructState constructState;
}

/// <summary>The most important data of a monster that a single troop can attack.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class NPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ENPCType npcType;
    public int level;
}

/// <summary>The most important data of a gather point.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class GatherObjectSummaryData : FieldObjectSummaryData
{
    public int levelTemplateId;
    public GatherData gatherData;
}

/// <summary>The most important data of a monster nest.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class MonsterNestSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public int levelTemplateId;
}

/// <summary>The most important data of a rally.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyObjectSummaryData : FieldObjectSummaryData
{
    public ERallyStateType state;
    public long totalSoldierAmount;
    public int commanderId;
    public int commanderLevel;
    public long characterId;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>The most important data of a crack, a building that alliances fight for.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CrackSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>The most important data of a pass.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class PassSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>The most important data of a scout.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class ScoutSummaryData : FieldObjectSummaryData
{
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>The most important data of the sanctuary.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class LokiSanctuarySummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>The most important data of a carriage that brings resources to an ally.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AssistCarriageSummaryData : FieldObjectSummaryData
{
    public int index;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>The most important data of an enemy that only rallies can attack.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyNPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERallyNpcType rallyNpcType;
}

/// <summary>The most important data of a boss that the whole kingdom fights.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RaidBossSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERaidBossType raidBossType;
}
