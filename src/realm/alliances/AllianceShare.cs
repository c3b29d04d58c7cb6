using NetworkMessage;

namespace Realm;

/// <summary>What a player has from alliances and has done for them today.</summary>
[Kept]
public sealed class AllianceShare
{
    public readonly List<AllianceGiftData> Gifts = [];
    public readonly Dictionary<EIndividualCreditAchieveReason, long> CreditToday = [];
    public int GemFundingsToday;
    public DateTime LastInvitation;

    /// <summary>When an alliance last welcomed the player with a gift.</summary>
    public DateTime LastWelcomed;

    /// <summary>When a cart last set out only because the player had asked for goods.</summary>
    public DateTime LastCart;

    /// <summary>Helps and fundings since the player was last raised in rank for them.</summary>
    public long Deeds;

    /// <summary>When the player last looked at who has applied.</summary>
    public DateTime ApplicantsSeen;
}
