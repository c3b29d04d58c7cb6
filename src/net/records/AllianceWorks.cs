using System.Numerics;

namespace NetworkMessage;

/// <summary>A member who asks for help with a job.</summary>
[Record]
public partial class AllianceSupportRequestView
{
    public long supportRegisterId;
    public long registerCharacterId;
    public string registerCharacterName;
    public byte registerCharacterImage;
    public ObjectIdType jobObjectId;
    public ETimeJobType jobType;
    /// <summary>The row of the building's or research's level.</summary>
    public int jobParam;
    public int currentSupportCount;
    public int maxSupportCount;
}

/// <summary>What the alliance has spent.</summary>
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

/// <summary>What a member has put into the alliance store.</summary>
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

/// <summary>What a member has earned today in one way.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class IndividualCreditDailyAchieveInfo
{
    public EIndividualCreditAchieveReason reason;
    public long amount;
    public DateTime lastUpdateTime;
}

/// <summary>A research of the alliance.</summary>
[Record]
public partial class AllianceResearchData
{
    public int templateId;
    public byte level;
    public EAllianceResearchState state;
    public long fundedAmount;
    public DateTime researchStartTime;
}

/// <summary>A gift to all members.</summary>
[Record]
public partial class AllianceGiftData
{
    public long id;
    public EAllianceGiftType type;
    public int stuffTemplateId;
    public DateTime createTime;
    /// <summary>Who bought the package that brought it.</summary>
    public string customerName;
    public int packageTemplateId;
    public bool isReceived;
    public StuffData reward;
}

/// <summary>A mine or field of the alliance.</summary>
[Record]
public partial class AllianceResourceData
{
    public long objectId;
    public EAllianceResourceObjectType type;
    public Vector2 position;
    public int templateId;
    public DateTime lastUpdateTime;
}

/// <summary>How many mines or fields of a kind the alliance has.</summary>
[Record]
public partial class AllianceResourceCountData
{
    public int templateId;
    public int count;
}

/// <summary>Who has sent soldiers to help.</summary>
[Record]
public partial class AllianceSupportTroopLogData
{
    public long characterId;
    public string characterName;
    public long soldierAmount;
    public DateTime logDate;
}

/// <summary>What the alliance store has of an article.</summary>
[Record]
public partial class AllianceStoreGoods
{
    public int templateId;
    public int amount;
}
