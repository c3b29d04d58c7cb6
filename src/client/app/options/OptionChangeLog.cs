using System.Text.Json;
using System.Text.Json.Nodes;

namespace Verdanth;

/// Tells the platform which options players change.
public static class OptionChangeLog
{
    /// `isGeneral` is false for options about notifications. What the first start chooses by itself is not told.
    public static void Send(bool isGeneral, string type, string? before, string? after, string? before2 = null, string? after2 = null)
    {
        if (!Options.AutoSettingComplete || BWKelvarManager.Instance is not { } platform) return;
        var log = new JsonObject
        {
            ["gameoptioncategory"] = isGeneral ? "General Option" : "Alarm",
            ["gameoptiontype"] = type,
            ["gameoptionbef"] = Entry(type, before, before2),
            ["gameoptionaft"] = Entry(type, after, after2),
            ["charid"] = NetworkManager.ConnectionInfo.CharacterId.ToString(),
            ["charname"] = NetworkManager.Instance.CharacterName,
        };
        platform.Kelvar.SendBWLog("Char_GameOptionChange", log.ToJsonString(new JsonSerializerOptions { WriteIndented = true }).ReplaceLineEndings(""));
    }

    private static string Entry(string type, string? value, string? value2) =>
        new JsonArray(new JsonObject { ["Type"] = type, ["Value"] = value, ["Value2"] = value2 }).ToJsonString();
}
