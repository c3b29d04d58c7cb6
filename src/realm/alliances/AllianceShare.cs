namespace Realm;

/// <summary>A player's gifts from alliances, and what the player has done for them today.</summary>
[Kept]
public sealed class AllianceShare
{
    public readonly List<AllianceGiftData> Gifts = [];
    public readonly Dictionary<EIndividualCreditAchieveReason, long> CreditToday = [];
    public int GemFundingsToday;
    public DateTime LastInvitation;

    /// <summary>When an alliance last welcomed the player with a gift.</summary>
    public DateTime LastWelcomed;

    /// <summary>When an ally last sent goods at once because the player had asked for them.</summary>
    public DateTime LastCart;

    /// <summary>The resource that the player has asked the allies for and not been sent yet; null for none.</summary>
    public ECurrencyType? Wish;

    /// <summary>Helps and fundings since they last raised the player's rank.</summary>
    public long Deeds;

    /// <summary>When the player last looked at the list of applicants.</summary>
    public DateTime ApplicantsSeen;
}
