namespace Verdanth;

/// <summary>
/// The data on a player's card. With `ShowAllianceTooltip`, a tap on the portrait opens the menu for a member of the alliance.
/// </summary>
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
