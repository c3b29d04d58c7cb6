using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Verdanth;

// Reports to the platform which options players change.
public static partial class Options
{
    // Also writes NaN and infinity: a report has the city's position, and a faulty server may send such numbers.
    private static readonly JsonSerializerOptions AnyNumber = new() { NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals };

    /// <summary>
    /// Reports a changed option. `isGeneral` is false for options about notifications. Options that the first start sets by itself are not
    /// reported.
    /// </summary>
    public static void SendBwLog(bool isGeneral, string type, string? before, string? after, string? before2 = null, string? after2 = null)
    {
        if (!AutoSettingComplete)
            return;
        var log = new JsonObject
        {
            ["gameoptioncategory"] = isGeneral ? "General Option" : "Alarm",
            ["gameoptiontype"] = type,
            ["gameoptionbef"] = Entry(type, before, before2),
            ["gameoptionaft"] = Entry(type, after, after2),
        };
        if (MyCharacterContextManager.Instance is { MyCharacterContextData: { } character, MyCityData: { } city })
            AddCharacter(log, character, city);
        BWKelvarManager.Instance.Kelvar.SendBWLog(
            "Char_GameOptionChange",
            log.ToJsonString(new JsonSerializerOptions { WriteIndented = true }).ReplaceLineEndings("")
        );
    }

    // Adds the player's character and city. Before the login there are none.
    private static void AddCharacter(JsonObject log, CharacterContextData character, FieldObjectCity city)
    {
        log["charid"] = character.CharacterId.ToString();
        log["charlevel"] = city.TempleLevel;
        log["charname"] = character.Name;
        log["fieldid"] = TerrainManager.Instance.GetCityAreaId(city.Position);
        if (city.AllianceId != 0)
            log["guildid"] = city.AllianceId.ToString();
        log["posxyz"] = new JsonObject
        {
            ["x"] = city.Position.X,
            ["y"] = city.Position.Y,
            ["z"] = 0,
        }.ToJsonString(AnyNumber);
        log["tribe"] = (int)city.CivilType;
    }

    private static string Entry(string type, string? value, string? value2) =>
        new JsonArray(
            new JsonObject
            {
                ["Type"] = type,
                ["Value"] = value,
                ["Value2"] = value2,
            }
        ).ToJsonString();
}
