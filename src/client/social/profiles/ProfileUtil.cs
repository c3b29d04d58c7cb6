using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What the screens of a profile share.</summary>
public static class ProfileUtil
{
    /// <summary>The server's description of a character; null when it gives none.</summary>
    public static async Task<SC_PROFILE_VIEW?> Request(long characterId)
    {
        if (characterId == 0)
            return null;
        var reply = await NetworkManager.Instance.Send<SC_PROFILE_VIEW>(new CS_PROFILE_VIEW { characterId = characterId });
        return reply is { result: EResultCS.Success, data: not null } ? reply : null;
    }

    public static long GetKillCount(this ProfileData data) =>
        data.statisticData.Find(static one => one.type == ECharacterStatisticType.EnemySoldier_Kill_Count)?.value ?? 0;

    /// <summary>The alliance's name with its initial for a label; a dash without one.</summary>
    public static string AllianceText(string? name, string? initial) =>
        string.IsNullOrEmpty(name) ? "-" : Markup.Literal(StringUtil.GetAllianceInitialAndName(name, initial));
}
