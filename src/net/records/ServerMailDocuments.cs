namespace NetworkMessage;

/// <summary>A mail from the makers, in many languages: the addresses of its texts.</summary>
[Record]
public partial class ServerMailContentsSchema
{
    public string titleSummaryBasekey;
    public string bodyBasekey;
}

/// <summary>Its body in each language.</summary>
[Record]
public partial class MultiLanguageMailBodySchema { public List<MultiLanguageMailBodyDetailSchema> body; }

/// <summary>Its title in each language.</summary>
[Record]
public partial class MultiLanguageMailTitleSummarySchema { public List<MultiLanguageMailTitleSummaryDetailSchema> titleSummary; }

/// <summary>One language.</summary>
[Record]
public partial class MultiLanguageMailBodyDetailSchema
{
    /// <summary>The name of an ELanguageType in any letter case.</summary>
    public string languageType;
    public string mailBody;
}

/// <summary>One language.</summary>
[Record]
public partial class MultiLanguageMailTitleSummaryDetailSchema
{
    /// <summary>The name of an ELanguageType in any letter case.</summary>
    public string languageType;
    public string mailTitle;
    public string mailSummary;
}

/// <summary>The body with languages as numbers, which the servers keep.</summary>
[Record]
public partial class ServerMailBodySchema { public List<ServerMailBodyDetailSchema> body; }

/// <summary>The title with languages as numbers, which the servers keep.</summary>
[Record]
public partial class ServerMailTitleSummarySchema { public List<ServerMailTitleSummaryDetailSchema> titleSummary; }

/// <summary>One language.</summary>
[Record]
public partial class ServerMailBodyDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailBody;
}

/// <summary>One language.</summary>
[Record]
public partial class ServerMailTitleSummaryDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailTitle;
    public string mailSummary;
}

/// <summary>An event is over and its items are gone.</summary>
[Record]
public partial class EventItemRemovalMailSchema
{
    public int eventTemplateId;
    public int itemTemplateId;
    public long amount;
}

/// <summary>Resources have arrived.</summary>
[Record]
public partial class AssistSuccessMailSchema
{
    public string assistOwnerName;
    public string targetName;
    /// <summary>Percent.</summary>
    public float taxRate;
    public List<CurrencyData> currencies;
    public DateTime assistTime;
}

/// <summary>Resources came back.</summary>
[Record]
public partial class AssistFailMailSchema
{
    public string targetName;
    public List<CurrencyData> currencies;
}

/// <summary>The text.</summary>
[Record]
public partial class KingdomMessageDetailSchema { public string mainText; }

/// <summary>Someone writes to the whole kingdom.</summary>
[Record]
public partial class KingdomMessageSchema
{
    public string name;
    public string allianceInitial;
    public string title;
    public string detailUrl;
}

/// <summary>Something found in an event.</summary>
[Record]
public partial class EventProbabilityDropMailSchema
{
    public int probabilityEventTemplateId;
    public int dropRewardTemplateId;
    public StuffData rewards;
}

/// <summary>The reader's place by items found.</summary>
[Record]
public partial class EventProbabilityDropRankingMailSchema
{
    public int scheduleTemplateId;
    /// <summary>The bracket that was reached: the reward with the same number in the document.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>The reward from a place on.</summary>
[Record]
public partial class EventProbabilityDropRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>One place.</summary>
[Record]
public partial class EventProbabilityDropRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

/// <summary>Everyone's place and the rewards.</summary>
[Record]
public partial class EventProbabilityDropRankingDetailSchema
{
    public List<EventProbabilityDropRankerSchema> rankers;
    public List<EventProbabilityDropRankingRewardSchema> rewards;
}

/// <summary>A rally has beaten its enemy.</summary>
[Record]
public partial class RallyNpcRewardMailSchema
{
    public int rallyNpcTemplateId;
    public string detailUrl;
}
