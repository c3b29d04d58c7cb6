using System.Numerics;

namespace NetworkMessage;

/// <summary>A member's request for help with a job, such as a construction.</summary>
[Record]
public partial class AllianceSupportRequestView
{
    public long supportRegisterId;
    public long registerCharacterId;
    public string registerCharacterName;
    public byte registerCharacterImage;
    public ObjectIdType jobObjectId;
    public ETimeJobType jobType;
    /// <summary>The id of the table row for the new level of the building or research; 0 when soldiers are healed.</summary>
    public int jobParam;
    public int currentSupportCount;
    public int maxSupportCount;
}

/// <summary>An entry in the list of what the alliance has spent.</summary>
[Record]
public partial class AllianceCurrencyUseLog
{
    public long logId;
    public string useCharacterName;
    public byte useCharacterImage;
    public DateTime useDate;
    public EAllianceCurrencyUseReason useReason;
    public int reasonParam;
    public List<AllianceCurrencyData> useCurrencies;
}

/// <summary>An entry in the list of goods that members have bought for the alliance store.</summary>
[Record]
public partial class AllianceStoreGoodsStockLog
{
    public long logId;
    public long stockCharacterId;
    public ECivilizationType stockCharacterCivilizationType;
    public string stockCharacterName;
    public int goodsTemplateId;
    public int stockAmount;
    public long spendCreditAmount;
    public DateTime stockDate;
}

/// <summary>The alliance credit that a member has earned today for one reason.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class IndividualCreditDailyAchieveInfo
{
    public EIndividualCreditAchieveReason reason;
    public long amount;
    public DateTime lastUpdateTime;
}

/// <summary>The state of one of the alliance's researches.</summary>
[Record]
public partial class AllianceResearchData
{
    public int templateId;
    public byte level;
    public EAllianceResearchState state;
    public long fundedAmount;
    public DateTime researchStartTime;
}

/// <summary>An alliance gift, which every member can open.</summary>
[Record]
public partial class AllianceGiftData
{
    public long id;
    public EAllianceGiftType type;
    public int stuffTemplateId;
    public DateTime createTime;
    /// <summary>The member whose purchase brought the gift; empty for a gift that came without one.</summary>
    public string customerName;
    public int packageTemplateId;
    public bool isReceived;
    public StuffData reward;
}

/// <summary>A building of the alliance that produces a resource.</summary>
[Record]
public partial class AllianceResourceData
{
    public long objectId;
    public EAllianceResourceObjectType type;
    public Vector2 position;
    public int templateId;
    public DateTime lastUpdateTime;
}

/// <summary>How many resource buildings of one kind the alliance has.</summary>
[Record]
public partial class AllianceResourceCountData
{
    public int templateId;
    public int count;
}

/// <summary>An entry in the list of soldiers that allies have sent to defend the player's city.</summary>
[Record]
public partial class AllianceSupportTroopLogData
{
    public long characterId;
    public string characterName;
    public long soldierAmount;
    public DateTime logDate;
}

/// <summary>The stock of one kind of goods in the alliance store.</summary>
[Record]
public partial class AllianceStoreGoods
{
    public int templateId;
    public int amount;
}
