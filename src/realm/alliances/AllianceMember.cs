namespace Realm;

/// <summary>A character's place in its alliance.</summary>
public sealed class AllianceMember
{
    public long CharacterId;
    public EAllianceMemberRank Rank;

    /// <summary>What the member has given, for the members' rankings: funding points, seconds of building, resources sent.</summary>
    public readonly Dictionary<EAllianceMemberRankingType, long> Given = [];

    /// <summary>The member's funding points, for the prizes of the day and of the week.</summary>
    public long FundedToday,
        FundedThisWeek;

    public void Count(EAllianceMemberRankingType type, long amount) => Given[type] = Given.GetValueOrDefault(type) + amount;
}
