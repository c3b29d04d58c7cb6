namespace NetworkMessage;

public static class AllianceRights
{
    /// <summary>Whether members of this rank may do this. Who has no rank may do nothing.</summary>
    public static bool GetAllianceContentAuthority(this EAllianceMemberRank rank, EAllianceAuthority authority) =>
        (rank.ToBitFlag() & (EAllianceMemberRankBitFlag)authority) != 0;

    public static EAllianceMemberRankBitFlag ToBitFlag(this EAllianceMemberRank rank) =>
        rank is >= EAllianceMemberRank.Rank1 and <= EAllianceMemberRank.Leader ? (EAllianceMemberRankBitFlag)(1 << (int)rank - 1) : 0;
}
