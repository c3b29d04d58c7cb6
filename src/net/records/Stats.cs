namespace NetworkMessage;

[Record]
public partial class BaseStatData
{
    public int templateId;
    public string value;
}

[Record]
public partial class StatData : BaseStatData { public EStatReason reason; }

[Record]
public partial class StatTargetData
{
    public EStatTargetType type;
    public int templateId;
}

[Record(Copy = CopyKind.Clone)]
public partial class CharacterStatisticData
{
    public ECharacterStatisticType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

[Record(Copy = CopyKind.Clone)]
public partial class CharacterMaxRecordData
{
    public ECharacterMaxRecordType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

[Record]
public partial class ServerStatisticData
{
    public EServerStatisticType type;
    public int param1;
    public int param2;
    public long value;
}

[Record(Id = 57233, Copy = CopyKind.Clone)]
public partial class BuffData
{
    public int buffTemplateId;
    public EBuffApplyType buffApplyType;
    public int buffApplyTypeValue;
    public List<StatData> statData;
    public DateTime startTime;
}

[Record]
public partial class NPCKillMaxRecord
{
    public ENPCType npcType;
    public long level;
}

[Record(Copy = CopyKind.Clone)]
public partial class StatisticSoldierAmount
{
    public int templateId;
    public long amount;
}
