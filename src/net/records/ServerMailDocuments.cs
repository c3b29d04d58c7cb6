namespace NetworkMessage;

/// <summary>A mail from the game's operators in many languages. The two fields are the web addresses of its titles and its texts.</summary>
[Record]
public partial class ServerMailContentsSchema
{
    public string titleSummaryBasekey;
    public string bodyBasekey;
}

/// <summary>The text of an operators' mail in each language.</summary>
[Record]
public partial class MultiLanguageMailBodySchema { public List<MultiLanguageMailBodyDetailSchema> body; }

/// <summary>The title and summary of an operators' mail in each language.</summary>
[Record]
public partial class MultiLanguageMailTitleSummarySchema { public List<MultiLanguageMailTitleSummaryDetailSchema> titleSummary; }

/// <summary>The text of an operators' mail in one language.</summary>
[Record]
public partial class MultiLanguageMailBodyDetailSchema
{
    /// <summary>The name of an `ELanguageType`, in upper or lower case.</summary>
    public string languageType;
    public string mailBody;
}

/// <summary>The title and summary of an operators' mail in one language.</summary>
[Record]
public partial class MultiLanguageMailTitleSummaryDetailSchema
{
    /// <summary>The name of an `ELanguageType`, in upper or lower case.</summary>
    public string languageType;
    public string mailTitle;
    public string mailSummary;
}

/// <summary>The form in which servers store `MultiLanguageMailBodySchema`: languages are numbers.</summary>
[Record]
public partial class ServerMailBodySchema { public List<ServerMailBodyDetailSchema> body; }

/// <summary>The form in which servers store `MultiLanguageMailTitleSummarySchema`: languages are numbers.</summary>
[Record]
public partial class ServerMailTitleSummarySchema { public List<ServerMailTitleSummaryDetailSchema> titleSummary; }

/// <summary>The text of an operators' mail in one language, as servers store it.</summary>
[Record]
public partial class ServerMailBodyDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailBody;
}

/// <summary>The title and summary of an operators' mail in one language, as servers store them.</summary>
[Record]
public partial class ServerMailTitleSummaryDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailTitle;
    public string mailSummary;
}

/// <summary>The mail about an event's items that were removed when the event ended.</summary>
[Record]
public partial class EventItemRemovalMailSchema
{
    public int eventTemplateId;
    public int itemTemplateId;
    public long amount;
}

/// <summary>The mail about resources that a carriage has brought to an ally.</summary>
[Record]
public partial class AssistSuccessMailSchema
{
    public string assistOwnerName;
    public string targetName;
    /// <summary>The part of the resources that was kept as a tax, in percent.</summary>
    public float taxRate;
    public List<CurrencyData> currencies;
    public DateTime assistTime;
}

/// <summary>
/// The mail about resources that a carriage could not deliver and brought back, or about a troop that could not help an ally: then
/// `currencies` is empty.
/// </summary>
[Record]
public partial class AssistFailMailSchema
{
    public string targetName;
    public List<CurrencyData> currencies;
}

/// <summary>The text of a mail to the whole kingdom.</summary>
[Record]
public partial class KingdomMessageDetailSchema { public string mainText; }

/// <summary>A mail to the whole kingdom. Its text is in `KingdomMessageDetailSchema`.</summary>
[Record]
public partial class KingdomMessageSchema
{
    public string name;
    public string allianceInitial;
    public string title;
    public string detailUrl;
}

/// <summary>The mail with something that the player has found during an event.</summary>
[Record]
public partial class EventProbabilityDropMailSchema
{
    public int probabilityEventTemplateId;
    public int dropRewardTemplateId;
    public StuffData rewards;
}

/// <summary>The mail that tells the reader's rank in an event by items found.</summary>
[Record]
public partial class EventProbabilityDropRankingMailSchema
{
    public int scheduleTemplateId;
    /// <summary>The last rank that gets the reader's reward. In the document at `detailURL` that reward has the same `minRank`.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>The reward for ranks up to `minRank` in an event's ranking by items found.</summary>
[Record]
public partial class EventProbabilityDropRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>One player in an event's ranking by items found.</summary>
[Record]
public partial class EventProbabilityDropRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

/// <summary>The details of a mail about event items found: the ranking and the rewards.</summary>
[Record]
public partial class EventProbabilityDropRankingDetailSchema
{
    public List<EventProbabilityDropRankerSchema> rankers;
    public List<EventProbabilityDropRankingRewardSchema> rewards;
}

/// <summary>The mail about a rally that has defeated its enemy. The rewards are in `RallyNpcRewardMailDetailSchema`.</summary>
[Record]
public partial class RallyNpcRewardMailSchema
{
    public int rallyNpcTemplateId;
    public string detailUrl;
}
