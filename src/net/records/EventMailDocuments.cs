namespace NetworkMessage;

[Record]
public partial class EventStageRankingMailSchema
{
    public int scheduleTemplateId;
    public EEventPointType stage;
    public int minRank;
    public int rank;
    public string detailURL;
}

[Record]
public partial class EventStageRankingDetailSchema
{
    public List<EventStageRankingRankerSchema> rankers;
    public List<EventStageRankingRewardSchema> rewards;
}

[Record]
public partial class EventStageRankingRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

[Record]
public partial class EventStageRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

[Record]
public partial class PackagePurchaseSchema { public int templateId; }

[Record]
public partial class PackageOpenSchema { public int templateId; }

[Record]
public partial class FirstPurchaseRewardReceive { public int templateId; }

[Record]
public partial class OccupationDefendFailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string occupiedAllianceInitial;
    public string occupiedAllianceName;
    public OBaseVector2 position;
}

[Record]
public partial class AllianceKickedSchema
{
    public string allianceInitial;
    public string allianceName;
    public string kickerName;
    public EAllianceKickReason kickReason;
}

[Record]
public partial class ReconFailMailSchema
{
    public EFieldObjectType objectType;
    public string targetAllianceInitial;
    public string targetUserName;
    public int templateId;
    public OBaseVector2 position;
}

[Record]
public partial class ReconSuccessMailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public string detailUrl;
}

[Record]
public partial class ReconSuccessDetailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public byte targetCharacterImage;
    public int trackingLevel;
    public int camouflageLevel;
    public OBaseVector2 position;
    public long wallMaxHp;
    public long wallHp;
    public List<CurrencyData> lootableCurrency;
    public List<CommanderData> commanders;
    public List<SoldierData> soldiers;
    public List<CommanderData> rallyCommanders;
    public List<SoldierData> rallySoldiers;
    public List<SoldierData> supportSoldiers;
    public long guardPostLevel;
    public long guardPostMaxHp;
    public long guardPostHp;
}

[Record]
public partial class ReconWarningMailSchema
{
    public EFieldObjectType objectType;
    public int targetTemplateId;
    public OBaseVector2 position;
    public string characterName;
    public byte characterImage;
    public long characterId;
}

[Record]
public partial class TempleLevelRewardMailSchema { public int templeLevel; }

[Record]
public partial class EventSwitchPointMailSchema
{
    public int scheduleTemplateId;
    public int minRank;
    public int rank;
    public string detailURL;
}

[Record]
public partial class EventSwitchPointRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

[Record]
public partial class EventSwitchPointDetailSchema
{
    public List<EventSwitchPointRankerSchema> rankers;
    public List<EventSwitchPointRewardSchema> rewards;
}

[Record]
public partial class EventSwitchPointRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

[Record]
public partial class AllianceInviteSchema
{
    public string inviteUserName;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol allianceSymbol;
}

[Record]
public partial class ScoutProtectionByPeaceShieldSchema
{
    public string scoutOwnerName;
    public OBaseVector2 targetPosition;
}

[Record]
public partial class FailReportAttackSchema { public string targetName; }

[Record]
public partial class FailReportScoutSchema { public string targetName; }

[Record]
public partial class KelvarAnswerMailSchema;
