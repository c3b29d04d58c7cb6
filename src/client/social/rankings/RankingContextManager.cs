using OBase.Network;

namespace Verdanth;

/// <summary>
/// Stores when each ranking was last requested, and the server's last reply. A request that comes too soon isn't sent, and a reply without
/// rows means that nothing has changed. In both cases the stored ranking is shown.
/// </summary>
public sealed class RankingContextManager : VanillaSingleton<RankingContextManager>
{
    private readonly Dictionary<(ushort PacketId, Enum? Type), DateTime> _sendTimes = [];
    private readonly Dictionary<Enum, RankingPage> _pages = [];
    private readonly Dictionary<int, int> _latestEventMyRank = [];
    private readonly Dictionary<(Type Kind, int ScheduleId), object> _eventAnswers = [];

    /// <summary>
    /// Whether more than `delayTimeCriterion` milliseconds have passed since this request was last sent for this ranking.
    /// </summary>
    public bool IsDelayTimePassed(ushort packetId, long delayTimeCriterion, Enum? rankingType = null) =>
        !_sendTimes.TryGetValue((packetId, rankingType), out var sent) || (TimeUtil.Now - sent).TotalMilliseconds > delayTimeCriterion;

    public void CommitDelayStartTime(ushort packetId, Enum? rankingType = null) => _sendTimes[(packetId, rankingType)] = TimeUtil.Now;

    /// <summary>Sends a request and returns the reply. Null when the request comes too soon, or without a reply.</summary>
    public async Task<TReply?> SendThrottled<TReply>(INetworkSerializable request, Enum? rankingType = null)
        where TReply : class, INetworkSerializable
    {
        var packetId = MessageRegistry.Of(request).Id;
        if (!IsDelayTimePassed(packetId, request.GetPacketTime(), rankingType))
            return null;
        CommitDelayStartTime(packetId, rankingType);
        return await NetworkManager.Instance.Send<TReply>(request);
    }

    /// <summary>
    /// Returns a ranking of the kingdom; one without rows when nobody is ranked yet. When the request comes too soon, is refused or gets no
    /// reply, or the ranking has not changed, this is the stored one, or null when none is stored.
    /// </summary>
    public async Task<RankingPage?> RequestPage(ERankingBasicType type)
    {
        var request = new CS_RANKING_DETAIL_POPUP_OPEN { type = type, revision = _pages.GetValueOrDefault(type)?.Revision ?? 0 };
        if (await SendThrottled<SC_RANKING_DETAIL_POPUP_OPEN>(request, type) is { result: EResultCS.Success } reply)
            return Update(type, new RankingPage(reply.revision, reply.myRankData, [.. reply.rankData.OfType<RankData>()]));
        return _pages.GetValueOrDefault(type);
    }

    /// <summary>Returns a ranking of the alliance's members, as the other `RequestPage` does one of the kingdom.</summary>
    public async Task<RankingPage?> RequestPage(EAllianceMemberRankingType type)
    {
        var request = new CS_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN
        {
            type = type,
            revision = _pages.GetValueOrDefault(type)?.Revision ?? 0,
        };
        if (await SendThrottled<SC_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN>(request, type) is not { result: EResultCS.Success } reply)
            return _pages.GetValueOrDefault(type);
        var rows = reply.allianceMemberRankData.Select(static one => one.rankerData).OfType<RankData>().ToList();
        var mine = rows.Find(static row => MyCharacterContextManager.Instance.IsMyCharacter(row.id));
        return Update(type, new RankingPage(reply.revision, mine, rows));
    }

    /// <summary>Removes the rankings of the alliance's members, when the player has left or changed the alliance.</summary>
    public void ForgetAllianceRankings()
    {
        foreach (var type in Enum.GetValues<EAllianceMemberRankingType>())
            _pages.Remove(type);
        foreach (var request in _sendTimes.Keys.Where(static one => one.Type is EAllianceMemberRankingType).ToList())
            _sendTimes.Remove(request);
    }

    /// <summary>
    /// Stores the player's rank in an event, and tells whether it has risen or fallen. Returns false when no earlier rank is known.
    /// </summary>
    public bool FetchAndCommitLatestEventMyRank(int scheduleTId, int latestRanking, out ERankingUpDownType lastRanking)
    {
        var isKnown = _latestEventMyRank.TryGetValue(scheduleTId, out var before);
        lastRanking = ERankingUpDownType.None;
        if (isKnown && before != latestRanking)
            lastRanking = before < latestRanking ? ERankingUpDownType.Down : ERankingUpDownType.Up;
        SetLatestEventMyRank(scheduleTId, latestRanking);
        return isKnown;
    }

    public void SetLatestEventMyRank(int scheduleTId, int ranking) => _latestEventMyRank[scheduleTId] = ranking;

    /// <summary>Stores a reply about an event. One reply of each class is kept for each event.</summary>
    public void SetLatestEventInfo<T>(int scheduleTId, T answer)
        where T : class => _eventAnswers[(typeof(T), scheduleTId)] = answer;

    public T? GetLatestEventInfo<T>(int scheduleTId)
        where T : class => _eventAnswers.GetValueOrDefault((typeof(T), scheduleTId)) as T;

    // Stores the server's ranking, and returns it. One without rows means that the stored ranking has not changed.
    private RankingPage Update(Enum type, RankingPage sent)
    {
        if (sent.RankData.Count == 0)
            return _pages.GetValueOrDefault(type) ?? sent;
        return _pages[type] = sent;
    }
}

/// <summary>One ranking. When the player or the player's alliance isn't in it, `MyRankData` is null or has the rank 0.</summary>
public sealed record RankingPage(int Revision, RankData? MyRankData, IReadOnlyList<RankData> RankData);

public static class ERankingBasicTypeExtensions
{
    public static bool IsAllianceRankingType(this ERankingBasicType type) =>
        type is >= ERankingBasicType.AllianceGodPower and <= ERankingBasicType.AllianceFlags;

    [Listed]
    public static bool IsIndividualRankingType(this ERankingBasicType type) =>
        type is >= ERankingBasicType.IndividualGodPower and < ERankingBasicType.Count;
}
