using NetworkMessage;
using OBase.Network;

namespace Verdanth;

/// <summary>
/// Remembers when each ranking was last asked for and what the answer was. A request that comes too soon is not sent, and an answer without
/// rows means that nothing has changed: the screen shows what is kept here.
/// </summary>
public sealed class RankingContextManager : VanillaSingleton<RankingContextManager>
{
    private readonly Dictionary<(ushort PacketId, Enum? Type), DateTime> _sendTimes = [];
    private readonly Dictionary<Enum, RankingPage> _pages = [];
    private readonly Dictionary<int, int> _latestEventMyRank = [];
    private readonly Dictionary<(Type Kind, int ScheduleId), object> _eventAnswers = [];

    /// <summary>True when more than so many milliseconds have passed since that request was last sent, for that board.</summary>
    public bool IsDelayTimePassed(ushort packetId, long delayTimeCriterion, Enum? rankingType = null) =>
        !_sendTimes.TryGetValue((packetId, rankingType), out var sent) || (TimeUtil.Now - sent).TotalMilliseconds > delayTimeCriterion;

    public void CommitDelayStartTime(ushort packetId, Enum? rankingType = null) => _sendTimes[(packetId, rankingType)] = TimeUtil.Now;

    /// <summary>Sends the request unless it comes too soon. Null then, and for a refusal.</summary>
    public async Task<TReply?> SendThrottled<TReply>(INetworkSerializable request, Enum? rankingType = null)
        where TReply : class, INetworkSerializable
    {
        var packetId = MessageRegistry.Of(request).Id;
        if (!IsDelayTimePassed(packetId, request.GetPacketTime(), rankingType))
            return null;
        CommitDelayStartTime(packetId, rankingType);
        return await NetworkManager.Instance.Send<TReply>(request);
    }

    /// <summary>The kingdom's board as it is now, or as it was last told; null when it never was.</summary>
    public async Task<RankingPage?> RequestPage(ERankingBasicType type)
    {
        var request = new CS_RANKING_DETAIL_POPUP_OPEN { type = type, revision = _pages.GetValueOrDefault(type)?.Revision ?? 0 };
        if (await SendThrottled<SC_RANKING_DETAIL_POPUP_OPEN>(request, type) is { result: EResultCS.Success, rankData.Count: > 0 } reply)
            _pages[type] = new RankingPage(reply.revision, reply.myRankData, [.. reply.rankData.OfType<RankData>()]);
        return _pages.GetValueOrDefault(type);
    }

    /// <summary>The same for a board of the alliance's members.</summary>
    public async Task<RankingPage?> RequestPage(EAllianceMemberRankingType type)
    {
        var request = new CS_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN
        {
            type = type,
            revision = _pages.GetValueOrDefault(type)?.Revision ?? 0,
        };
        var reply = await SendThrottled<SC_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN>(request, type);
        if (reply is { result: EResultCS.Success, allianceMemberRankData.Count: > 0 })
        {
            var rows = reply.allianceMemberRankData.Select(static one => one.rankerData).OfType<RankData>().ToList();
            _pages[type] = new RankingPage(
                reply.revision,
                rows.Find(static row => MyCharacterContextManager.Instance.IsMyCharacter(row.id)),
                rows
            );
        }
        return _pages.GetValueOrDefault(type);
    }

    /// <summary>The player has left an alliance or joined another.</summary>
    public void ForgetAllianceRankings()
    {
        foreach (var type in Enum.GetValues<EAllianceMemberRankingType>())
            _pages.Remove(type);
        foreach (var request in _sendTimes.Keys.Where(static one => one.Type is EAllianceMemberRankingType).ToList())
            _sendTimes.Remove(request);
    }

    /// <summary>Keeps the player's rank in an event and tells how it compares to the one before. False the first time.</summary>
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

    /// <summary>Keeps one answer of each class for each event.</summary>
    public void SetLatestEventInfo<T>(int scheduleTId, T answer)
        where T : class => _eventAnswers[(typeof(T), scheduleTId)] = answer;

    public T? GetLatestEventInfo<T>(int scheduleTId)
        where T : class => _eventAnswers.GetValueOrDefault((typeof(T), scheduleTId)) as T;
}

/// <summary>One board. `MyRankData` is null when the player is not on it.</summary>
public sealed record RankingPage(int Revision, RankData? MyRankData, IReadOnlyList<RankData> RankData);

public static class ERankingBasicTypeExtensions
{
    public static bool IsAllianceRankingType(this ERankingBasicType type) =>
        type is >= ERankingBasicType.AllianceGodPower and <= ERankingBasicType.AllianceFlags;

    [Listed]
    public static bool IsIndividualRankingType(this ERankingBasicType type) =>
        type is >= ERankingBasicType.IndividualGodPower and < ERankingBasicType.Count;
}
