namespace NetworkMessage;

/// <summary>The value of one stat.</summary>
[Record]
public partial class BaseStatData
{
    public int templateId;
    /// <summary>A number, or a text when the stat's table row says so.</summary>
    public string value;
}

/// <summary>A stat's value from one source, such as a building.</summary>
[Record]
public partial class StatData : BaseStatData { public EStatReason reason; }

/// <summary>What a stat is limited to, such as one kind of soldier.</summary>
[Record]
public partial class StatTargetData
{
    public EStatTargetType type;
    public int templateId;
}

/// <summary>A count of what a player has done, such as battles won.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CharacterStatisticData
{
    public ECharacterStatisticType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

/// <summary>The highest value that a player has reached, such as the highest combat power.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CharacterMaxRecordData
{
    public ECharacterMaxRecordType type;
    public int param1 = -1;
    public int param2 = -1;
    public long value;
    public DateTime lastUpdateTime;
}

/// <summary>A count of what all players of a server have done.</summary>
[Record]
public partial class ServerStatisticData
{
    public EServerStatisticType type;
    public int param1;
    public int param2;
    public long value;
}

/// <summary>A bonus that ends after a time or a number of uses.</summary>
[Record(Id = 57233, Copy = CopyKind.Clone)]
public partial class BuffData
{
    public int buffTemplateId;
    public EBuffApplyType buffApplyType;
    /// <summary>How long the bonus lasts from `startTime` on, in seconds; if it ends after a number of uses, how many are left.</summary>
    public int buffApplyTypeValue;
    public List<StatData> statData;
    public DateTime startTime;
}

/// <summary>The highest level of one kind of monster that the player has defeated.</summary>
[Record]
public partial class NPCKillMaxRecord
{
    public ENPCType npcType;
    public long level;
}

/// <summary>How many soldiers of one kind the player has.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class StatisticSoldierAmount
{
    public int templateId;
    public long amount;
}
