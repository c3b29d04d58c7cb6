namespace NetworkMessage;

public static class AllianceRights
{
    /// <summary>Whether alliance members of this rank have this right. A player without a rank has none.</summary>
    public static bool GetAllianceContentAuthority(this EAllianceMemberRank rank, EAllianceAuthority authority) =>
        (rank.ToBitFlag() & (EAllianceMemberRankBitFlag)authority) != 0;

    public static EAllianceMemberRankBitFlag ToBitFlag(this EAllianceMemberRank rank) =>
        rank is >= EAllianceMemberRank.Rank1 and <= EAllianceMemberRank.Leader ? (EAllianceMemberRankBitFlag)(1 << (int)rank - 1) : 0;
}
