namespace Verdanth;

/// <summary>The pictures and timings of the alliance's windows.</summary>
public sealed class AllianceResource : AssetSingleton<AllianceResource>
{
    private Map<EAllianceMemberRank, Sprite> _rankDictionary = [];

    public int ResearchConditionMaxCount = 2;

    /// <summary>Seconds that the gift list takes to scroll on after a gift was opened.</summary>
    public float ReceiveMoveScrollTime = 0.5f;

    /// <summary>Seconds after a search in the alliance list during which another search does not fetch the list again.</summary>
    public float AllianceListResearchDelay = 1;

    public Sprite? GetRankIcon(EAllianceMemberRank rank) => _rankDictionary.Get(rank);
}
