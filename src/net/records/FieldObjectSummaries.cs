using System.Numerics;

namespace NetworkMessage;

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectSummaryData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
    [Copied(FieldCopy.Left)] public List<TargetOnMeDetailData> targetOnMeDetail;
}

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

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceBuildingSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
    public EConstructState constructState;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class NPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ENPCType npcType;
    public int level;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class GatherObjectSummaryData : FieldObjectSummaryData
{
    public int levelTemplateId;
    public GatherData gatherData;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class MonsterNestSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public int levelTemplateId;
}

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

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CrackSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class PassSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class ScoutSummaryData : FieldObjectSummaryData
{
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class LokiSanctuarySummaryData : FieldObjectSummaryData
{
    public int templateId;
    public long allianceId;
    public string allianceInitial;
}

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AssistCarriageSummaryData : FieldObjectSummaryData
{
    public int index;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyNPCSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERallyNpcType rallyNpcType;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RaidBossSummaryData : FieldObjectSummaryData
{
    public int templateId;
    public ERaidBossType raidBossType;
}
