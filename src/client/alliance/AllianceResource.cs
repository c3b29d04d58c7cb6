using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The pictures and timings of the alliance's windows.</summary>
public sealed class AllianceResource : AssetSingleton<AllianceResource>
{
    private Map<EAllianceMemberRank, Sprite> _rankDictionary = [];

    public int ResearchConditionMaxCount = 2;

    /// <summary>In seconds, as the next.</summary>
    public float ReceiveMoveScrollTime = 0.5f;
    public float AllianceListResearchDelay = 1;

    public Sprite? GetRankIcon(EAllianceMemberRank rank) => _rankDictionary.Get(rank);
}
