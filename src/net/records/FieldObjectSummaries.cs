using System.Numerics;

namespace NetworkMessage;

/// An object of the map in short. What derives from it adds what its kind needs.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectSummaryData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
    /// Who is on the way to it.
    [Copied(FieldCopy.Left)] public List<TargetOnMeDetailData> targetOnMeDetail;
}

/// A city in short.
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

/// A player's troop in short.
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

/// An alliance building in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceBuildingSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
    public EConstructState constructState;
}

/// An enemy in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class NPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ENPCType npcType;
    public int level;
}

/// A gather point in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class GatherObjectSummaryData : FieldObjectSummaryData
{
    public int levelTemplateId;
    public GatherData gatherData;
}

/// A monster nest in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class MonsterNestSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public int levelTemplateId;
}

/// A rally in short.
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

/// A crack in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CrackSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// A pass in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class PassSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// A scout in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class ScoutSummaryData : FieldObjectSummaryData
{
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

/// A sanctuary in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class LokiSanctuarySummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

/// A carriage in short.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AssistCarriageSummaryData : FieldObjectSummaryData
{
    public int index;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

/// A rally enemy in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyNPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERallyNpcType rallyNpcType;
}

/// A raid boss in short.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RaidBossSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERaidBossType raidBossType;
}
