namespace NetworkMessage;

/// The value of one stat.
[Record]
public partial class BaseStatData
{
    public int templateId;
    /// A number, unless the stat's row says otherwise.
    public string value;
}

/// A stat that one source gives.
[Record]
public partial class StatData : BaseStatData { public EStatReason reason; }

/// What a stat applies to.
[Record]
public partial class StatTargetData
{
    public EStatTargetType type;
    public int templateId;
}

/// One of a player's counters.
[Record(Copy = CopyKind.Clone)]
public partial class CharacterStatisticData
{
    public ECharacterStatisticType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

/// One of a player's records.
[Record(Copy = CopyKind.Clone)]
public partial class CharacterMaxRecordData
{
    public ECharacterMaxRecordType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

/// A counter for the whole server.
[Record]
public partial class ServerStatisticData
{
    public EServerStatisticType type;
    public int param1;
    public int param2;
    public long value;
}

/// A bonus that lasts for a while.
[Record(Id = 57233, Copy = CopyKind.Clone)]
public partial class BuffData
{
    public int buffTemplateId;
    public EBuffApplyType buffApplyType;
    /// How often it counts, where it can count more than once.
    public int buffApplyTypeValue;
    public List<StatData> statData;
    public DateTime startTime;
}

/// The highest level that was beaten of a kind of enemy.
[Record]
public partial class NPCKillMaxRecord
{
    public ENPCType npcType;
    public long level;
}

/// Soldiers of one kind.
[Record(Copy = CopyKind.Clone)]
public partial class StatisticSoldierAmount
{
    public int templateId;
    public long amount;
}
