namespace Verdanth;

/// <summary>Helpers that the profile windows share.</summary>
public static class ProfileUtil
{
    /// <summary>Asks the server for a player's profile. Returns null when it sends none.</summary>
    public static async Task<SC_PROFILE_VIEW?> Request(long characterId)
    {
        if (characterId == 0)
            return null;
        var reply = await NetworkManager.Instance.Send<SC_PROFILE_VIEW>(new CS_PROFILE_VIEW { characterId = characterId });
        return reply is { result: EResultCS.Success, data: not null } ? reply : null;
    }

    public static long GetKillCount(this ProfileData data) =>
        data.statisticData.Find(static one => one.type == ECharacterStatisticType.EnemySoldier_Kill_Count)?.value ?? 0;

    /// <summary>Returns an alliance's initial and name for a label; a dash when there is no alliance.</summary>
    public static string AllianceText(string? name, string? initial) =>
        string.IsNullOrEmpty(name) ? "-" : Markup.Literal(StringUtil.GetAllianceInitialAndName(name, initial));
}
