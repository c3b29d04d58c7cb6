/*
 * Checks the texts that players see for amounts, times, places, names and stats, mostly as tables
 * of inputs with the expected text. The constructor loads the English texts from the game's own
 * sheets, because the formats come from there, so a changed sheet can fail these tests too. Two
 * tests go further: one reads all the Korean texts, and one loads a small sheet of its own to
 * check how often effects are drawn.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests numbers, times and positions as the player reads them. The formats come from the game's own texts.</summary>
public class FormatTests : ClientTest
{
    /// <summary>
    /// xUnit makes a new object for each case, so each one starts with fresh tables. That matters
    /// for the effects test, which loads its own sheet into them.
    /// </summary>
    public FormatTests()
    {
        DataContext.Tables = new DataTables();
        DataContext.Language = "en";
        foreach (
            var loader in DataContext.Tables.GetLoaders().Where(loader => loader.Table is "StringUI" or "StringSystem" or "LanguageSetting")
        )
            Assert.True(loader.Load(Path.Combine(Content, "sheets")), loader.ErrorMessage);
        Assets.Get<StatResource>(nameof(StatResource)).Value!.Initialize();
    }

    /// <summary>
    /// Only numbers above 1,000 are shortened, so 1,000 and negative ones stay whole. From 100
    /// units on the decimal goes, and rounding does not carry into the next unit: 999,999,999
    /// becomes 1000M, not 1B.
    /// </summary>
    [Theory]
    [InlineData(-5_000, "-5000"), InlineData(1_000, "1000"), InlineData(1_001, "1K"), InlineData(12_345, "12.3K")]
    [InlineData(123_456, "123K"), InlineData(999_999_999, "1000M"), InlineData(1_234_567_890, "1.2B")]
    public void Short_numbers(int value, string text) => Assert.Equal(text, value.InTwoDigits());

    /// <summary>
    /// The flag tells an asked price from an owned amount. What is owned is rounded down and what
    /// is asked is rounded up, so 1,234 reads 1.2K against 1.3K, and a player never seems able to
    /// afford what they can't. Exact amounts are the same in both. Billions are the last unit,
    /// hence 1234B.
    /// </summary>
    [Theory]
    [
        InlineData(999, EFormatType.Digit3, "999", "999"),
        InlineData(1_000, EFormatType.Digit3, "1.0K", "1.0K"),
        InlineData(1_234, EFormatType.Digit3, "1.2K", "1.3K")
    ]
    [InlineData(12_345_678, EFormatType.Digit3, "12.3M", "12.4M"), InlineData(1_234_567_890_123, EFormatType.Digit3, "1234B", "1235B")]
    [
        InlineData(9_999, EFormatType.Digit4, "9,999", "9,999"),
        InlineData(12_345, EFormatType.Digit4, "1.2 x 10K", "1.3 x 10K"),
        InlineData(100_000_000, EFormatType.Digit4, "1.0 x 100M", "1.0 x 100M")
    ]
    [InlineData(-1_234, EFormatType.Digit3, "-1,234", "-1,234")]
    public void Amounts_never_seem_more_than_they_are(long amount, EFormatType type, string owned, string asked) =>
        Assert.Equal((owned, asked), (amount.ToCurrencyFormat(false, type), amount.ToCurrencyFormat(true, type)));

    /// <summary>
    /// The number is found inside the markup and shortened there. The unclosed tags of the second
    /// case are dropped, and a text without a number, an empty one or null comes back as it was.
    /// </summary>
    [Theory]
    [InlineData("<color=#FF0000FF>1,234,567</color>", "<color=#FF0000FF>1.2M</color>"), InlineData("<b><i>2000</i>", "2.0K")]
    [InlineData("sold out", "sold out"), InlineData("", ""), InlineData(null, null)]
    public void Amounts_in_labels_keep_their_markup(string? text, string? shown) => Assert.Equal(shown, text.ToCurrencyFormat(false));

    [Fact]
    public void No_Korean_text_shows_both_forms_of_a_particle()
    {
        // Nine arguments fill any placeholder up to {8}. The right particle depends on whether the
        // word before it ends in a consonant, so SafeFormat has to choose one form and drop the
        // brackets.
        var texts = Directory
            .EnumerateFiles(Path.Combine(Content, "sheets"), "*.xml", SearchOption.AllDirectories)
            .Where(static file => file.Contains("/String"))
            .SelectMany(static file => XDocument.Load(file).Descendants().Attributes("ko"))
            .Select(static text => StringUtil.SafeFormat(text.Value, Enumerable.Repeat<object>("돌", 9).ToArray()))
            .ToList();
        // Without this, a wrong folder or filter would let the next check pass on an empty list.
        Assert.NotEmpty(texts);
        Assert.DoesNotContain(texts, static text => Regex.IsMatch(text, @"\((을|를|이|가|은|는|과|와|으)\)"));
    }

    [Fact]
    public void Places_and_times()
    {
        // The half is rounded up, 1234.5 to 1,235, and the third coordinate is left out.
        Assert.Equal("X:1,235 Y:-2", new Vector3(1234.5f, -2, 9).ToCoordinateString());
        Assert.Equal("X:1,235 Y:7", new OBaseVector2(1234.6f, 7).ToCoordinateStringThousandSeparated());
        Assert.Equal("#S120001 X:1 Y:2", new Vector2(1, 2).ToCoordinateStringWithServer(120001));
        Assert.Equal("Kingdom #0023", WorldUtil.WorldIdToString(23, true));
        Assert.True(WorldUtil.TryGetWorldStringToId("S10023", out var id));
        Assert.Equal(10023, id);
        // Days appear only once there is a whole one.
        Assert.Equal(
            ["23:59:59", "2d 03:04:05"],
            new[] { new TimeSpan(23, 59, 59), new TimeSpan(2, 3, 4, 5) }.Select(time => time.ToBuildingInfoString())
        );
    }

    /// <summary>
    /// Rates that add up to more than 1 are taken as shares: 1 and 3 give a quarter and three
    /// quarters. Below 1 the rest draws nothing, so 0.2 gives 200 of 1,000 and leaves 800 without
    /// an effect.
    /// </summary>
    [Theory]
    [InlineData("1 3", 250, 750, 0), InlineData("0.2", 200, 0, 800), InlineData("0 0", 0, 0, 1000), InlineData("", 0, 0, 1000)]
    public void Effects_play_as_often_as_their_rates_say(string rates, int first, int second, int none)
    {
        var folder = Directory.CreateTempSubdirectory("effects");
        var effects = string.Concat(
            rates
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select((rate, i) => $"<Effect Rate='{rate}' EffectResource='{i}' Scale='1' />")
        );
        File.WriteAllText(
            Path.Combine(folder.FullName, "GlobalVisualEffects.xml"),
            $"<GlobalVisualEffects><Data id='a'><Condition EffectLoop='1' EffectDirection='None' EffectStart='0' EffectEnd='1'>{effects}</Condition></Data></GlobalVisualEffects>"
        );
        var loader = DataContext.Tables.GetLoaders().First(loader => loader.Table == "GlobalVisualEffects")!;
        var isLoaded = loader.Load(folder.FullName);
        // Deleted before the check, so that a failed load doesn't leave the folder behind.
        folder.Delete(true);
        Assert.True(isLoaded, loader.ErrorMessage);

        // A fixed seed makes the 1,000 draws the same in each run. Each count may still be off by
        // less than 50 from its expected share.
        Chance.Seed(1);
        var condition = DataContext.Tables.GlobalVisualEffects!.DataList[0].ConditionList[0];
        var drawn = Enumerable
            .Range(0, 1000)
            .Select(_ => condition.GetVisualEffect()?.EffectResource)
            .CountBy(name => name ?? "none")
            .ToDictionary();
        Assert.Equal(
            [first, second, none],
            new[] { "0", "1", "none" }.Select(name => (double)drawn.GetValueOrDefault(name)),
            (a, b) => Math.Abs(a - b) < 50
        );
    }

    /// <summary>
    /// Without an alliance the brackets are left out as well.
    /// </summary>
    [Fact]
    public void Names_of_alliance_members() =>
        Assert.Equal(
            ("[ABC] Ann", "Ann"),
            (StringUtil.GetAllianceInitialAndName("Ann", "ABC"), StringUtil.GetAllianceInitialAndName("Ann", ""))
        );

    [Theory]
    [
        InlineData(EStatUnit.Number, "7", "+7", "7"),
        InlineData(EStatUnit.Number, "0", "+0", "0"),
        InlineData(EStatUnit.Number, "-3", "-3", "-3")
    ]
    [
        InlineData(EStatUnit.Percent, "-5.25", "5.25%", "5.25%"),
        InlineData(EStatUnit.Percent, "0", "0.0%", "0.0%"),
        InlineData(EStatUnit.Percent, "1.23456", "1.235%", "1.235%")
    ]
    public void Stat_values(EStatUnit unit, string value, string plain, string coloured)
    {
        // The plain text puts a plus before numbers from 0 up, while the coloured one does not.
        // Percentages lose their sign, so -5.25 reads 5.25%, and are rounded to three decimals.
        Assert.Equal(plain, ExtensionMethods.GetStatValueAsUIString(EStatValueType.Value, unit, value));
        // The display type sets the colour, not the value: 7, 0 and -3 all get the same one.
        Assert.Equal(
            $"<color=#C9524AFF>{coloured}</color>",
            ExtensionMethods.GetStatValueAsUIStringColor(EStatValueType.Value, unit, value, EStatDisplayType.Negative)
        );
    }

    [Fact]
    public void Stat_values_of_other_kinds()
    {
        Assert.Equal("3x3", ExtensionMethods.GetStatValueAsUIString(EStatValueType.Value, EStatUnit.Size, "3"));
        Assert.Equal("01:00:00", ExtensionMethods.GetStatValueAsUIString(EStatValueType.Value, EStatUnit.Time, "3600"));
        // Both texts are joined, so the result is empty only if both are: neither a value that is
        // no number nor an unknown text id may throw or show through.
        Assert.Equal(
            "",
            ExtensionMethods.GetStatValueAsUIString(EStatValueType.Value, EStatUnit.Number, "many")
                + ExtensionMethods.GetStatValueAsUIString(EStatValueType.String, EStatUnit.None, "missing")
        );
    }
}
