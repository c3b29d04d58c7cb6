using NetworkMessage;

namespace Realm;

/// <summary>An alliance with all that it owns. Players and neighbours are members alike.</summary>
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

    /// <summary>Changed only by `AllianceFeature`, which tells everybody.</summary>
    public readonly List<AllianceMember> Members = [];

    /// <summary>When each applicant asked, by character id.</summary>
    public readonly Dictionary<long, DateTime> Applicants = [];

    /// <summary>When each of these was turned down or removed. No neighbour comes back by himself soon after that.</summary>
    public readonly Dictionary<long, DateTime> SentAway = [];

    /// <summary>The very records that stand on the map: the fort, then the flags in the order of their planting.</summary>
    public readonly List<AllianceBuildingData> Buildings = [];

    /// <summary>The flag that neighbours have planted last, by object id.</summary>
    public long NeighboursFlag;

    public readonly List<HelpRequest> Helps = [];
    public readonly Dictionary<EAllianceCurrencyType, long> Currencies = [];
    public readonly List<AllianceCurrencyUseLog> UseLogs = [];

    /// <summary>The store's stock, by the template id of the goods.</summary>
    public readonly Dictionary<int, int> Goods = [];
    public readonly List<AllianceStoreGoodsStockLog> StockLogs = [];

    /// <summary>By template id; a research that nobody has touched is missing.</summary>
    public readonly Dictionary<int, AllianceResearchData> Researches = [];
    public int RecommendedResearch;
    public DateTime LastFunded;
    public long GiftExp;

    /// <summary>
    /// What neighbours who have left had won for the alliance in a contest, less what those who have joined had won before. By the contest's
    /// schedule.
    /// </summary>
    public readonly Dictionary<int, long> Handovers = [];

    public long LeaderId => Members.Find(static one => one.Rank == EAllianceMemberRank.Leader)?.CharacterId ?? 0;

    public AllianceMember? Member(long characterId) => Members.Find(one => one.CharacterId == characterId);
}
