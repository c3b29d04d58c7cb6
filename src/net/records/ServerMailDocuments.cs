namespace NetworkMessage;

/// A mail from the makers, in many languages: the addresses of its texts.
[Record]
public partial class ServerMailContentsSchema
{
    public string titleSummaryBasekey;
    public string bodyBasekey;
}

/// Its body in each language.
[Record]
public partial class MultiLanguageMailBodySchema { public List<MultiLanguageMailBodyDetailSchema> body; }

/// Its title in each language.
[Record]
public partial class MultiLanguageMailTitleSummarySchema { public List<MultiLanguageMailTitleSummaryDetailSchema> titleSummary; }

/// One language.
[Record]
public partial class MultiLanguageMailBodyDetailSchema
{
    /// The name of an ELanguageType in any letter case.
    public string languageType;
    public string mailBody;
}

/// One language.
[Record]
public partial class MultiLanguageMailTitleSummaryDetailSchema
{
    /// The name of an ELanguageType in any letter case.
    public string languageType;
    public string mailTitle;
    public string mailSummary;
}

/// The body with languages as numbers, which the servers keep.
[Record]
public partial class ServerMailBodySchema { public List<ServerMailBodyDetailSchema> body; }

/// The title with languages as numbers, which the servers keep.
[Record]
public partial class ServerMailTitleSummarySchema { public List<ServerMailTitleSummaryDetailSchema> titleSummary; }

/// One language.
[Record]
public partial class ServerMailBodyDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailBody;
}

/// One language.
[Record]
public partial class ServerMailTitleSummaryDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailTitle;
    public string mailSummary;
}

/// An event is over and its items are gone.
[Record]
public partial class EventItemRemovalMailSchema
{
    public int eventTemplateId;
    public int itemTemplateId;
    public long amount;
}

/// Resources have arrived.
[Record]
public partial class AssistSuccessMailSchema
{
    public string assistOwnerName;
    public string targetName;
    /// Percent.
    public float taxRate;
    public List<CurrencyData> currencies;
    public DateTime assistTime;
}

/// Resources came back.
[Record]
public partial class AssistFailMailSchema
{
    public string targetName;
    public List<CurrencyData> currencies;
}

/// The text.
[Record]
public partial class KingdomMessageDetailSchema { public string mainText; }

/// Someone writes to the whole kingdom.
[Record]
public partial class KingdomMessageSchema
{
    public string name;
    public string allianceInitial;
    public string title;
    public string detailUrl;
}

/// Something found in an event.
[Record]
public partial class EventProbabilityDropMailSchema
{
    public int probabilityEventTemplateId;
    public int dropRewardTemplateId;
    public StuffData rewards;
}

/// The reader's place by items found.
[Record]
public partial class EventProbabilityDropRankingMailSchema
{
    public int scheduleTemplateId;
    /// The bracket that was reached: the reward with the same number in the document.
    public int minRank;
    public int rank;
    public string detailURL;
}

/// The reward from a place on.
[Record]
public partial class EventProbabilityDropRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// One place.
[Record]
public partial class EventProbabilityDropRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

/// Everyone's place and the rewards.
[Record]
public partial class EventProbabilityDropRankingDetailSchema
{
    public List<EventProbabilityDropRankerSchema> rankers;
    public List<EventProbabilityDropRankingRewardSchema> rewards;
}

/// A rally has beaten its enemy.
[Record]
public partial class RallyNpcRewardMailSchema
{
    public int rallyNpcTemplateId;
    public string detailUrl;
}
