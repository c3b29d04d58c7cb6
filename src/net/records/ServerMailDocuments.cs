namespace NetworkMessage;

[Record]
public partial class ServerMailContentsSchema
{
    public string titleSummaryBasekey;
    public string bodyBasekey;
}

[Record]
public partial class MultiLanguageMailBodySchema { public List<MultiLanguageMailBodyDetailSchema> body; }

[Record]
public partial class MultiLanguageMailTitleSummarySchema { public List<MultiLanguageMailTitleSummaryDetailSchema> titleSummary; }

[Record]
public partial class MultiLanguageMailBodyDetailSchema
{
    public string languageType;
    public string mailBody;
}

[Record]
public partial class MultiLanguageMailTitleSummaryDetailSchema
{
    public string languageType;
    public string mailTitle;
    public string mailSummary;
}

[Record]
public partial class ServerMailBodySchema { public List<ServerMailBodyDetailSchema> body; }

[Record]
public partial class ServerMailTitleSummarySchema { public List<ServerMailTitleSummaryDetailSchema> titleSummary; }

[Record]
public partial class ServerMailBodyDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailBody;
}

[Record]
public partial class ServerMailTitleSummaryDetailSchema
{
    public EMultiLanguageType languageType;
    public string mailTitle;
    public string mailSummary;
}

[Record]
public partial class EventItemRemovalMailSchema
{
    public int eventTemplateId;
    public int itemTemplateId;
    public long amount;
}

[Record]
public partial class AssistSuccessMailSchema
{
    public string assistOwnerName;
    public string targetName;
    public float taxRate;
    public List<CurrencyData> currencies;
    public DateTime assistTime;
}

[Record]
public partial class AssistFailMailSchema
{
    public string targetName;
    public List<CurrencyData> currencies;
}

[Record]
public partial class KingdomMessageDetailSchema { public string mainText; }

[Record]
public partial class KingdomMessageSchema
{
    public string name;
    public string allianceInitial;
    public string title;
    public string detailUrl;
}

[Record]
public partial class EventProbabilityDropMailSchema
{
    public int probabilityEventTemplateId;
    public int dropRewardTemplateId;
    public StuffData rewards;
}

[Record]
public partial class EventProbabilityDropRankingMailSchema
{
    public int scheduleTemplateId;
    public int minRank;
    public int rank;
    public string detailURL;
}

[Record]
public partial class EventProbabilityDropRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

[Record]
public partial class EventProbabilityDropRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

[Record]
public partial class EventProbabilityDropRankingDetailSchema
{
    public List<EventProbabilityDropRankerSchema> rankers;
    public List<EventProbabilityDropRankingRewardSchema> rewards;
}

[Record]
public partial class RallyNpcRewardMailSchema
{
    public int rallyNpcTemplateId;
    public string detailUrl;
}
