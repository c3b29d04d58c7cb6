using NetworkMessage;

namespace Verdanth;

/// <summary>What a player's card shows. With `ShowAllianceTooltip` the portrait offers what can be done with a member.</summary>
public sealed record ProfileInfo(
    string CommanderId,
    string NickName,
    long CharacterId,
    int ProfileImageIndex,
    int SocialId,
    long GodPower,
    long KillCount,
    ECivilizationType CivilType,
    bool ShowAllianceTooltip,
    string? AllianceName,
    string? AllianceInitial,
    EAllianceMemberRank Rank = EAllianceMemberRank.Rank1,
    bool IsOnline = false
);
