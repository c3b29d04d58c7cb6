namespace Realm;

/// <summary>An alliance with all that it owns. Players and computer-played neighbours are members alike.</summary>
public sealed class Alliance
{
    public long Id;
    public string Name = "";
    public string Initial = "";
    public AllianceSymbol Symbol = new();
    public EAllianceJoinType JoinType;
    public ELanguageType Language;
    public string Notice = "";
    public DateTime Founded;

    /// <summary>Only `AllianceFeature` changes this list, since it also tells the players concerned.</summary>
    public readonly List<AllianceMember> Members = [];

    /// <summary>When each applicant applied, by character id.</summary>
    public readonly Dictionary<long, DateTime> Applicants = [];

    /// <summary>
    /// When applicants were rejected and members expelled, by character id. Computer-played neighbours don't apply again soon after that.
    /// </summary>
    public readonly Dictionary<long, DateTime> SentAway = [];

    /// <summary>The same records as on the map: the fort, then the flags in the order in which they were planted.</summary>
    public readonly List<AllianceBuildingData> Buildings = [];

    /// <summary>Object id of the last flag that computer-played neighbours have planted.</summary>
    public long NeighboursFlag;

    public readonly List<HelpRequest> Helps = [];
    public readonly Dictionary<EAllianceCurrencyType, long> Currencies = [];
    public readonly List<AllianceCurrencyUseLog> UseLogs = [];

    /// <summary>How many of each goods the alliance's store has, by their template id.</summary>
    public readonly Dictionary<int, int> Goods = [];
    public readonly List<AllianceStoreGoodsStockLog> StockLogs = [];

    /// <summary>The alliance's research by template id. Research that nobody has funded is missing.</summary>
    public readonly Dictionary<int, AllianceResearchData> Researches = [];
    public int RecommendedResearch;
    public DateTime LastFunded;
    public long GiftExp;

    /// <summary>
    /// Points that are added to the alliance's sum in a contest, by the template id of the contest's schedule. They make up for
    /// computer-played neighbours who have joined or left, since their points stay with the alliance for which they were won.
    /// </summary>
    public readonly Dictionary<int, long> Handovers = [];

    public long LeaderId => Members.Find(static one => one.Rank == EAllianceMemberRank.Leader)?.CharacterId ?? 0;

    public AllianceMember? Member(long characterId) => Members.Find(one => one.CharacterId == characterId);
}
