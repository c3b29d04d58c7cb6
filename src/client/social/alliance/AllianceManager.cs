using R3;

namespace Verdanth;

/// <summary>The player's alliance. Nobody can join one yet, so the player is in none.</summary>
public sealed partial class AllianceManager : ComponentSingleton<AllianceManager>
{
    /// <summary>Null outside an alliance.</summary>
    internal (long AllianceId, long LeaderId)? Membership { get; set; }

    public bool IsJoined => Membership is not null;

    /// <summary>The server has told what the player's alliance is like.</summary>
    public bool IsInfoValid => IsJoined;

    /// <summary>Null when it did not open.</summary>
    public Task<UIPopupBase?> OpenAllianceMainPopup() =>
        UIManager.Instance.OpenPopupAsync<UIPopupBase>("UIAllianceMainPopup").LastOrDefaultAsync();

    public static bool IsMyAlliance(long allianceId) => Instance?.Membership?.AllianceId == allianceId;

    public static bool IsMyAllianceLeader(long characterId) => Instance?.Membership?.LeaderId == characterId;

    /// <summary>Soldiers that friends can station with this member of the player's alliance.</summary>
    public static long SupportTroopsOf(long characterId) => 0;
}
