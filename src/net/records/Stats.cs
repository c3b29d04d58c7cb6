namespace NetworkMessage;

/// <summary>The value of one stat.</summary>
[Record]
public partial class BaseStatData
{
    public int templateId;
    /// <summary>A number, unless the stat's row says otherwise.</summary>
    public string value;
}

/// <summary>A stat that one source gives.</summary>
[Record]
public partial class StatData : BaseStatData { public EStatReason reason; }

/// <summary>What a stat applies to.</summary>
[Record]
public partial class StatTargetData
{
    public EStatTargetType type;
    public int templateId;
}

/// <summary>One of a player's counters.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CharacterStatisticData
{
    public ECharacterStatisticType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

/// <summary>One of a player's records.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CharacterMaxRecordData
{
    public ECharacterMaxRecordType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

/// <summary>A counter for the whole server.</summary>
[Record]
public partial class ServerStatisticData
{
    public EServerStatisticType type;
    public int param1;
    public int param2;
    public long value;
}

/// <summary>A bonus that lasts for a while.</summary>
[Record(Id = 57233, Copy = CopyKind.Clone)]
public partial class BuffData
{
    public int buffTemplateId;
    public EBuffApplyType buffApplyType;
    /// <summary>How often it counts, where it can count more than once.</summary>
    public int buffApplyTypeValue;
    public List<StatData> statData;
    public DateTime startTime;
}

/// <summary>The highest level that was beaten of a kind of enemy.</summary>
[Record]
public partial class NPCKillMaxRecord
{
    public ENPCType npcType;
    public long level;
}

/// <summary>Soldiers of one kind.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class StatisticSoldierAmount
{
    public int templateId;
    public long amount;
}
