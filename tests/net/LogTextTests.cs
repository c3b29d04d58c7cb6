/*
 * Pins down, character by character, the log text that ToString gives for records and messages,
 * and the text SharedTypeToString.GetString gives for single values. Most tests fill an object by
 * hand and compare the result with a literal. The last one runs Samples over both registries and
 * checks only how each text starts or ends. The output depends on the current culture, so the
 * constructor sets the invariant one before each test.
 */
using System.Globalization;
using NetworkMessage;
using Xunit;

namespace Tests.Net;

public class LogTextTests
{
    /// <summary>
    /// xUnit creates a new instance for each test, so the change to German at the end of Values
    /// does not carry over into a test that starts later.
    /// </summary>
    public LogTextTests() => CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

    [Fact]
    public void ARecordInARecord()
    {
        var update = new BuildingUpdateData
        {
            reason = EBuildingUpdateReason.Upgrade,
            data = new()
            {
                objectId = new(501),
                templateId = 2,
                level = 3,
                x = 4,
                y = 5,
            },
        };
        // Line breaks in a raw literal are those of the source file, while the text under test
        // uses a bare line feed, so this file must keep LF endings. Note that the nested record is
        // set apart by line breaks and that each closing brace is followed by a comma.
        Assert.Equal(
            """
            {"reason" : "Upgrade",

            "data" :
            {
            "objectId" :
            501,
            "templateId" : 2,
            "level" : 3,
            "x" : 4,
            "y" : 5,
            },
            },
            """,
            update.ToString()
        );
    }

    [Fact]
    public void ClientInfo()
    {
        var info = new ClientInfo
        {
            binaryRevision = 3,
            resourceRevision = 12,
            networkRevision = 7,
            deviceType = EDeviceType.Android,
            deviceName = "Tablet",
            osVersion = "13",
            marketType = 1,
            platformType = 2,
            appPlayerType = null!,
            appVersion = "1.0.5",
            countryCode = "KR",
            language = EBPLocaleType.KO_KR,
            adid = null!,
            brenwickSn = 77,
        };
        // The string osVersion "13" is written without quotes because it reads as a number, while
        // "1.0.5" keeps them. A null string leaves nothing but the space after its colon; @ marks
        // that space so that trimming line ends cannot break the literal. Strings that were not
        // set appear as "".
        Assert.Equal(
            """
            {"binaryRevision" : 3,
            "resourceRevision" : 12,
            "networkRevision" : 7,
            "deviceType" : "Android",
            "deviceName" : "Tablet",
            "deviceId" : "",
            "osVersion" : 13,
            "marketType" : 1,
            "platformType" : 2,
            "appPlayerType" :@
            "appVersion" : "1.0.5",
            "countryCode" : "KR",
            "language" : "KO_KR",
            "adid" :@
            "idfv" : "",
            "brenwickSn" : 77,
            },
            """.Replace('@', ' '),
            info.ToString()
        );
    }

    [Fact]
    public void ListsNumberTheirItems()
    {
        var commander = new CommanderData
        {
            skillLevels =
            {
                new() { index = 1, level = 2 },
                new() { index = 2, level = 5 },
            },
        };
        // Items are keyed by their position, and an empty list still gets its pair of braces.
        Assert.Contains(
            """
            "skillLevels":{
            "0" : {"index" : 1,
            "level" : 2,
            },
            "1" : {"index" : 2,
            "level" : 5,
            },
            },
            "abilityUsedPoint" : 0,
            "abilityList":{
            },

            """,
            commander.ToString()
        );
    }

    [Fact]
    public void AMessageSetsEveryFieldApartAndHidesSecrets()
    {
        // The value is 2^53 + 1, which a double cannot hold; text made by way of a double would
        // end in 992.
        var text = new SC_ACK { lastReceivedIndex = 9007199254740993 }
            .ToString()
            .Split('\n');
        // The second line carries the current time, so it is compared with itself here and its
        // shape is matched by the pattern below.
        Assert.Equal(["{\"type\" : \"NetworkMessage.SC_ACK\",", text[1], "", "\"lastReceivedIndex\" :", "9007199254740993,", "}},"], text);
        Assert.Matches("^\"time\":\".+\",\"contents\":{$", text[1]);
        Assert.EndsWith("\"contents\":{\n}},", new CS_PING().ToString());

        // A secret that has a value is shown as three asterisks, but an empty one stays visibly
        // empty, so the log still tells whether it was given.
        var login = new CG_AUTH { bpToken = "hidden", bpaCode = "" }.ToString();
        Assert.Contains("\n\"bpToken\" :\n\"***\",\n\n\"bpaCode\" :\n\"\",\n", login);
        Assert.DoesNotContain("hidden", login);
        // Counts the fields marked with SecretAttribute over all messages. Adding or removing such
        // a mark requires changing this number, so a lost mark cannot pass unnoticed.
        Assert.Equal(
            26,
            MessageRegistry
                .All.ToArray()
                .Sum(info => info.Create().GetType().GetFields().Count(field => field.IsDefined(typeof(SecretAttribute), false)))
        );
    }

    [Fact]
    public void AMessageShowsTheActualRecordAndARecordTheDeclaredOne()
    {
        // The same city is logged in two ways: a message writes the fields of the runtime type,
        // while RallyInfo writes only those of the type its field is declared with, so serverId
        // appears and characterName does not.
        var city = new CitySummaryData { characterName = "Freya" };
        Assert.Contains("Freya", new SC_CHANGE_TROOP_TARGET_SUMMARY_DATA { targeted = [city] }.ToString());
        Assert.DoesNotContain("Freya", new RallyInfo { leaderSummaryData = city }.ToString());
        Assert.Contains("\"serverId\" : 0,", new RallyInfo { leaderSummaryData = city }.ToString());
        Assert.EndsWith("\n\"metaData\" :\n{},\n},", new ChatMessage { metaData = null! }.ToString());
        // A null item and a record without content both become {}, and the null one keeps its
        // number.
        Assert.Equal("{\"turnLogs\":{\n\"0\" : {},\n\"1\" : {},\n},\n},", new TurnLogSchema { turnLogs = [null!, new()] }.ToString());
    }

    /// <summary>
    /// Strings that parse as a number in the current culture are rewritten as that number and lose
    /// their quotes: "007" becomes 7, and in "1,25" the comma is a group separator, giving 125.
    /// "1e999" exceeds the range of a double and stays quoted, and only the exact spelling "NaN"
    /// passes as a number. Quotes inside a string are not escaped, and an undefined enum value
    /// falls back to its number.
    /// </summary>
    [Fact]
    public void Values()
    {
        (object? Value, string Text)[] cases =
        [
            (null, ""),
            ((short)-3, "-3,"),
            (true, "\"True\","),
            ((EDeviceType)12, "12,"),
            (0.1f, "0.1,"),
            (1.0 / 3, "0.333333333333333,"),
            (1e20, "1E+20,"),
            ("", "\"\","),
            ("abc", "\"abc\","),
            ("007", "7,"),
            ("1,25", "125,"),
            (" 12 ", "12,"),
            ("1.0", "1,"),
            ("1e2", "100,"),
            ("1.0.5", "\"1.0.5\","),
            ("  ", "\"  \","),
            ("NaN", "NaN,"),
            ("nan", "\"nan\","),
            ("1e999", "\"1e999\","),
            ("say \"hi\"", "\"say \"hi\"\","),
            (new OBaseVector2(), "\"NetworkMessage.OBaseVector2\","),
            (
                new OccupationFlags
                {
                    size = 3,
                    baseIndex = new(10, 20),
                    flags = 511,
                },
                "\"size:3, x:10, y:20, flags:511\","
            ),
        ];
        foreach (var (value, text) in cases)
            Assert.Equal(text, SharedTypeToString.GetString(value));
        // In German the comma is the decimal sign and the point separates groups, so 1.5f is
        // written as 1,5 and the string "1.5" is read as 15.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        Assert.Equal("1,5,", SharedTypeToString.GetString(1.5f));
        Assert.Equal("15,", SharedTypeToString.GetString("1.5"));
    }

    [Fact]
    public void EveryTypeHasAText()
    {
        // Random contents bring in undefined enum values, empty lists and derived records that the
        // handwritten cases do not cover.
        var samples = new Samples(5);
        foreach (var info in MessageRegistry.All)
            Assert.StartsWith($"{{\"type\" : \"NetworkMessage.{info.Name}\",", samples.Make(info).ToString());
        foreach (var info in RecordRegistry.All)
            Assert.EndsWith("},", samples.Make(info.Type).ToString());
    }
}
