using System.Numerics;

namespace NetworkMessage;

/// <summary>An object of the map in short. What derives from it adds what its kind needs.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectSummaryData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
    /// <summary>Who is on the way to it.</summary>
    [Copied(FieldCopy.Left)] public List<TargetOnMeDetailData> targetOnMeDetail;
}

/// <summary>A city in short.</summary>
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

/// <summary>A player's troop in short.</summary>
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

/// <summary>An alliance building in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceBuildingSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
    public EConstructState constructState;
}

/// <summary>An enemy in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class NPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ENPCType npcType;
    public int level;
}

/// <summary>A gather point in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class GatherObjectSummaryData : FieldObjectSummaryData
{
    public int levelTemplateId;
    public GatherData gatherData;
}

/// <summary>A monster nest in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class MonsterNestSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public int levelTemplateId;
}

/// <summary>A rally in short.</summary>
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

/// <summary>A crack in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CrackSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>A pass in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class PassSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>A scout in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class ScoutSummaryData : FieldObjectSummaryData
{
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>A sanctuary in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class LokiSanctuarySummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>A carriage in short.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AssistCarriageSummaryData : FieldObjectSummaryData
{
    public int index;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

/// <summary>A rally enemy in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyNPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERallyNpcType rallyNpcType;
}

/// <summary>A raid boss in short.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RaidBossSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERaidBossType raidBossType;
}
