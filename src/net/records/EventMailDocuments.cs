namespace NetworkMessage;

/// The reader's place in an event that runs in stages.
[Record]
public partial class EventStageRankingMailSchema
{
    public int scheduleTemplateId;
    public EEventPointType stage;
    /// The bracket that was reached: the reward with the same number in the document.
    public int minRank;
    public int rank;
    public string detailURL;
}

/// Everyone's place and the rewards.
[Record]
public partial class EventStageRankingDetailSchema
{
    public List<EventStageRankingRankerSchema> rankers;
    public List<EventStageRankingRewardSchema> rewards;
}

/// One place.
[Record]
public partial class EventStageRankingRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

/// The reward from a place on.
[Record]
public partial class EventStageRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// A package was bought.
[Record]
public partial class PackagePurchaseSchema { public int templateId; }

/// A package was opened.
[Record]
public partial class PackageOpenSchema { public int templateId; }

/// The gift for the first purchase.
[Record]
public partial class FirstPurchaseRewardReceive { public int templateId; }

/// The alliance has lost something to another.
[Record]
public partial class OccupationDefendFailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string occupiedAllianceInitial;
    public string occupiedAllianceName;
    public OBaseVector2 position;
}

/// The reader was thrown out.
[Record]
public partial class AllianceKickedSchema
{
    public string allianceInitial;
    public string allianceName;
    public string kickerName;
    public EAllianceKickReason kickReason;
}

/// A scout found out nothing.
[Record]
public partial class ReconFailMailSchema
{
    public EFieldObjectType objectType;
    public string targetAllianceInitial;
    public string targetUserName;
    public int templateId;
    public OBaseVector2 position;
}

/// A scout has been somewhere.
[Record]
public partial class ReconSuccessMailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public string detailUrl;
}

/// What the scout saw.
[Record]
public partial class ReconSuccessDetailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public byte targetCharacterImage;
    /// The higher, the more the report shows.
    public int trackingLevel;
    /// What the target did against it.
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

/// Someone has sent a scout to the reader.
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

/// The gift for a new temple level.
[Record]
public partial class TempleLevelRewardMailSchema { public int templeLevel; }

/// The reader's place by event points.
[Record]
public partial class EventSwitchPointMailSchema
{
    public int scheduleTemplateId;
    /// The bracket that was reached: the reward with the same number in the document.
    public int minRank;
    public int rank;
    public string detailURL;
}

/// The reward from a place on.
[Record]
public partial class EventSwitchPointRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// Everyone's place and the rewards.
[Record]
public partial class EventSwitchPointDetailSchema
{
    public List<EventSwitchPointRankerSchema> rankers;
    public List<EventSwitchPointRewardSchema> rewards;
}

/// One place.
[Record]
public partial class EventSwitchPointRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

/// An alliance would like to have the reader.
[Record]
public partial class AllianceInviteSchema
{
    public string inviteUserName;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol allianceSymbol;
}

/// A scout was turned away by the reader's shield.
[Record]
public partial class ScoutProtectionByPeaceShieldSchema
{
    public string scoutOwnerName;
    public OBaseVector2 targetPosition;
}

/// A troop could not attack.
[Record]
public partial class FailReportAttackSchema { public string targetName; }

/// A scout could not spy.
[Record]
public partial class FailReportScoutSchema { public string targetName; }

/// The help centre has answered.
[Record]
public partial class KelvarAnswerMailSchema;
