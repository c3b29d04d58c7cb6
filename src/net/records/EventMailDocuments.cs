namespace NetworkMessage;

/// <summary>The mail that tells the reader's rank in one stage of an event, or in all stages together.</summary>
[Record]
public partial class EventStageRankingMailSchema
{
    public int scheduleTemplateId;
    public EEventPointType stage;
    /// <summary>The last rank that gets the reader's reward. In the document at `detailURL` that reward has the same `minRank`.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>The details of a mail about an event's stage: the ranking and the rewards.</summary>
[Record]
public partial class EventStageRankingDetailSchema
{
    public List<EventStageRankingRankerSchema> rankers;
    public List<EventStageRankingRewardSchema> rewards;
}

/// <summary>One player in the ranking of an event's stage.</summary>
[Record]
public partial class EventStageRankingRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

/// <summary>The reward for ranks up to `minRank` in an event's stage.</summary>
[Record]
public partial class EventStageRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>The mail that confirms the purchase of a package.</summary>
[Record]
public partial class PackagePurchaseSchema { public int templateId; }

/// <summary>The mail that lists what the player got from a bought package.</summary>
[Record]
public partial class PackageOpenSchema { public int templateId; }

/// <summary>The mail with the gift for the player's first purchase.</summary>
[Record]
public partial class FirstPurchaseRewardReceive { public int templateId; }

/// <summary>The mail that tells an alliance's members that another alliance has conquered their building.</summary>
[Record]
public partial class OccupationDefendFailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string occupiedAllianceInitial;
    public string occupiedAllianceName;
    public OBaseVector2 position;
}

/// <summary>The mail for a player who was removed from an alliance.</summary>
[Record]
public partial class AllianceKickedSchema
{
    public string allianceInitial;
    public string allianceName;
    public string kickerName;
    public EAllianceKickReason kickReason;
}

/// <summary>
/// The mail about a scout who could not spy: the city had a peace shield, or the target belonged to no player and was gone.
/// </summary>
[Record]
public partial class ReconFailMailSchema
{
    public EFieldObjectType objectType;
    public string targetAllianceInitial;
    public string targetUserName;
    public int templateId;
    public OBaseVector2 position;
}

/// <summary>The mail about a scout who has spied on a target. The details are in `ReconSuccessDetailSchema`.</summary>
[Record]
public partial class ReconSuccessMailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public string detailUrl;
}

/// <summary>What a scout has found out about its target.</summary>
[Record]
public partial class ReconSuccessDetailSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public string targetAllianceInitial;
    public string targetName;
    public byte targetCharacterImage;
    /// <summary>How well the target itself was scouted. The higher the level is, the more the report shows.</summary>
    public int trackingLevel;
    /// <summary>
    /// How well the commanders' skills, rallies and reinforcements were scouted. The higher the level is, the more the report shows.
    /// </summary>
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

/// <summary>The mail that warns a player of another player's scout.</summary>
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

/// <summary>The mail with the gift for a new level of the temple.</summary>
[Record]
public partial class TempleLevelRewardMailSchema { public int templeLevel; }

/// <summary>The mail that tells the reader's rank by event points.</summary>
[Record]
public partial class EventSwitchPointMailSchema
{
    public int scheduleTemplateId;
    /// <summary>The last rank that gets the reader's reward. In the document at `detailURL` that reward has the same `minRank`.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>The reward for ranks up to `minRank` in an event's ranking by points.</summary>
[Record]
public partial class EventSwitchPointRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>The details of a mail about event points: the ranking and the rewards.</summary>
[Record]
public partial class EventSwitchPointDetailSchema
{
    public List<EventSwitchPointRankerSchema> rankers;
    public List<EventSwitchPointRewardSchema> rewards;
}

/// <summary>One player in an event's ranking by points.</summary>
[Record]
public partial class EventSwitchPointRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long point;
}

/// <summary>The mail that invites the reader to an alliance.</summary>
[Record]
public partial class AllianceInviteSchema
{
    public string inviteUserName;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol allianceSymbol;
}

/// <summary>The mail that tells the reader that the city's peace shield has stopped another player's scout.</summary>
[Record]
public partial class ScoutProtectionByPeaceShieldSchema
{
    public string scoutOwnerName;
    public OBaseVector2 targetPosition;
}

/// <summary>The mail about a troop that could not attack its target.</summary>
[Record]
public partial class FailReportAttackSchema { public string targetName; }

/// <summary>The mail about a scout who could not spy, since the target, which belonged to a player, was gone.</summary>
[Record]
public partial class FailReportScoutSchema { public string targetName; }

/// <summary>
/// The mail that tells the reader that the help centre has replied. Mails about an unlocked growth fund use this empty record, too.
/// </summary>
[Record]
public partial class KelvarAnswerMailSchema;
