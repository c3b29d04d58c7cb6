namespace NetworkMessage;

/// <summary>The reader's place in an event that runs in stages.</summary>
[Record]
public partial class EventStageRankingMailSchema
{
    public int scheduleTemplateId;
    public EEventPointType stage;
    /// <summary>The bracket that was reached: the reward with the same number in the document.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>Everyone's place and the rewards.</summary>
[Record]
public partial class EventStageRankingDetailSchema
{
    public List<EventStageRankingRankerSchema> rankers;
    public List<EventStageRankingRewardSchema> rewards;
}

/// <summary>One place.</summary>
[Record]
public partial class EventStageRankingRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

/// <summary>The reward from a place on.</summary>
[Record]
public partial class EventStageRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>A package was bought.</summary>
[Record]
public partial class PackagePurchaseSchema { public int templateId; }

/// <summary>A package was opened.</summary>
[Record]
public partial class PackageOpenSchema { public int templateId; }

/// <summary>The gift for the first purchase.</summary>
[Record]
public partial class FirstPurchaseRewardReceive { public int templateId; }

/// <summary>The alliance has lost something to another.</summary>
[Record]
public partial class OccupationDefendFailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string occupiedAllianceInitial;
    public string occupiedAllianceName;
    public OBaseVector2 position;
}

/// <summary>The reader was thrown out.</summary>
[Record]
public partial class AllianceKickedSchema
{
    public string allianceInitial;
    public string allianceName;
    public string kickerName;
    public EAllianceKickReason kickReason;
}

/// <summary>A scout found out nothing.</summary>
[Record]
public partial class ReconFailMailSchema
{
    public EFieldObjectType objectType;
    public string targetAllianceInitial;
    public string targetUserName;
    public int templateId;
    public OBaseVector2 position;
}

/// <summary>A scout has been somewhere.</summary>
[Record]
public partial class ReconSuccessMailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public string detailUrl;
}

/// <summary>What the scout saw.</summary>
[Record]
public partial class ReconSuccessDetailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public byte targetCharacterImage;
    /// <summary>The higher, the more the report shows.</summary>
    public int trackingLevel;
    /// <summary>What the target did against it.</summary>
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

/// <summary>Someone has sent a scout to the reader.</summary>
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

/// <summary>The gift for a new temple level.</summary>
[Record]
public partial class TempleLevelRewardMailSchema { public int templeLevel; }

/// <summary>The reader's place by event points.</summary>
[Record]
public partial class EventSwitchPointMailSchema
{
    public int scheduleTemplateId;
    /// <summary>The bracket that was reached: the reward with the same number in the document.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>The reward from a place on.</summary>
[Record]
public partial class EventSwitchPointRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>Everyone's place and the rewards.</summary>
[Record]
public partial class EventSwitchPointDetailSchema
{
    public List<EventSwitchPointRankerSchema> rankers;
    public List<EventSwitchPointRewardSchema> rewards;
}

/// <summary>One place.</summary>
[Record]
public partial class EventSwitchPointRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

/// <summary>An alliance would like to have the reader.</summary>
[Record]
public partial class AllianceInviteSchema
{
    public string inviteUserName;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol allianceSymbol;
}

/// <summary>A scout was turned away by the reader's shield.</summary>
[Record]
public partial class ScoutProtectionByPeaceShieldSchema
{
    public string scoutOwnerName;
    public OBaseVector2 targetPosition;
}

/// <summary>A troop could not attack.</summary>
[Record]
public partial class FailReportAttackSchema { public string targetName; }

/// <summary>A scout could not spy.</summary>
[Record]
public partial class FailReportScoutSchema { public string targetName; }

/// <summary>The help centre has answered.</summary>
[Record]
public partial class KelvarAnswerMailSchema;
