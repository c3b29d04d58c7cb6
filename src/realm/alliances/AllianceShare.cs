using NetworkMessage;

namespace Realm;

/// <summary>What a player has from alliances and has done for them today.</summary>
[Kept]
public sealed class AllianceShare
{
    public readonly List<AllianceGiftData> Gifts = [];
    public readonly Dictionary<EIndividualCreditAchieveReason, long> CreditToday = [];
    public int FundedToday;
    public int GemFundingsToday;
    public DateTime LastInvitation;
}
