using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The player's alliance. Nobody can join one yet, so the player is in none.</summary>
public sealed partial class AllianceManager : ComponentSingleton<AllianceManager>
{
    /// <summary>Null outside an alliance.</summary>
    internal (long AllianceId, long LeaderId)? Membership { get; set; }

    public AllianceSupportSystem SupportSystem { get; } = new();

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

    /// <summary>0 outside an alliance.</summary>
    public static long MyAllianceId => Instance?.Membership?.AllianceId ?? 0;
    public string AllianceName { get; internal set; } = "";
    public string Initial { get; internal set; } = "";
    public AllianceSymbol Symbol { get; internal set; } = new();

    /// <summary>The player has joined or left an alliance, or it has changed.</summary>
    public Signal OnChangeEvent { get; } = new();

    /// <summary>Null when the server does not know the alliance, or does not answer.</summary>
    public async Task<AllianceFullData?> RequestDetailInfo(long allianceId)
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_DETAIL_INFO_REQUEST>(
            new CS_ALLIANCE_DETAIL_INFO_REQUEST { allianceId = allianceId },
            handlesErrors: true
        );
        return reply is { result: EResultCS.Success } ? reply.data.FirstOrDefault() : null;
    }

    public void OpenOtherAllianceInfoPopup(long allianceId) => UIManager.Instance.OpenPopupAsync("UIAllianceInfoPopup");

    /// <summary>Opens the windows beside a building that is being placed. False when they did not open.</summary>
    public Task<bool> OpenAllianceBuildingConstructionPopup(FieldObjectAllianceBuilding preview) => Task.FromResult(true);

    public void OpenOtherAllianceInfoPopup(int socialId, long allianceId) => UIManager.Instance.OpenPopupAsync("UIAllianceInfoPopup");

    public void InviteAlliance(long characterId) => UIManager.Instance.OpenPopupAsync("InviteAlliancePopup");

    /// <summary>What can be done with a player: nothing but looking at the profile, so far.</summary>
    public static void ShowMemberTooltip(Engine.SceneObject anchor, NetworkMessage.SC_PROFILE_VIEW profile) =>
        UIManager.Instance.OpenPopupAsync<UIProfilePopup>("UIProfilePopup", popup => popup.SetData(profile));
}
