using System.Numerics;

namespace NetworkMessage;

[Record]
public partial class AllianceSupportRequestView
{
    public long supportRegisterId;
    public long registerCharacterId;
    public string registerCharacterName;
    public byte registerCharacterImage;
    public ObjectIdType jobObjectId;
    public ETimeJobType jobType;
    public int jobParam;
    public int currentSupportCount;
    public int maxSupportCount;
}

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

[Record(Copy = CopyKind.Clone)]
public partial class IndividualCreditDailyAchieveInfo
{
    public EIndividualCreditAchieveReason reason;
    public long amount;
    public DateTime lastUpdateTime;
}

[Record]
public partial class AllianceResearchData
{
    public int templateId;
    public byte level;
    public EAllianceResearchState state;
    public long fundedAmount;
    public DateTime researchStartTime;
}

[Record]
public partial class AllianceGiftData
{
    public long id;
    public EAllianceGiftType type;
    public int stuffTemplateId;
    public DateTime createTime;
    public string customerName;
    public int packageTemplateId;
    public bool isReceived;
    public StuffData reward;
}

[Record]
public partial class AllianceResourceData
{
    public long objectId;
    public EAllianceResourceObjectType type;
    public Vector2 position;
    public int templateId;
    public DateTime lastUpdateTime;
}

[Record]
public partial class AllianceResourceCountData
{
    public int templateId;
    public int count;
}

[Record]
public partial class AllianceSupportTroopLogData
{
    public long characterId;
    public string characterName;
    public long soldierAmount;
    public DateTime logDate;
}

[Record]
public partial class AllianceStoreGoods
{
    public int templateId;
    public int amount;
}
