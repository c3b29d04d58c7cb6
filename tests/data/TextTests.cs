/*
 * Checks how texts are found by id and language and how times are written out. The constructor
 * loads a folder of small sheets and puts the tables into DataContext, from which the static text
 * functions read. Tests then change the language or the clock there, and Dispose sets both back.
 * The collection declared at the end keeps these tests, and others that join it by name, from
 * running in parallel.
 */
using DataCenter;
using Xunit;
using static DataCenter.StringTable;
using static DataCenter.TimeStringFormatter;

namespace Tests.Data;

/// <summary>Texts by id and language. These tests change what the whole process shares, so they don't run beside others.</summary>
[Collection(nameof(DataContext))]
public sealed class TextTests : IDisposable
{
    private readonly DataTables _tables = new();

    public TextTests()
    {
        // The folder is deleted when the constructor ends; by then the tables have been read into
        // memory.
        using var folder = SheetFolder.Whole(
            ("StringItems.xml", Texts("StringItems", "ItemName_12", "BuildingName_Farm_2", "ToolTip_Reward")),
            ("StringSystem.xml", Texts("StringSystem", "EventHelp_Desc_7", "Vip_1")),
            (
                "StringUI.xml",
                """<StringUI><Data id="Time_DAgo" en="{0}d ago"/><Data id="Time_hAgo" en="{0}h ago"/><Data id="Time_mAgo" en="{0}m ago"/><Data id="Time_Day" en="d"/><Data id="Ok" en="OK" ko="확인"/></StringUI>"""
            )
        );
        // Must come before loading, since rows keep just the chosen language when one is set, and
        // the tests need both en and ko.
        DataContext.Language = null;
        Assert.True(_tables.InitializeWithCustomLoader(folder, out var faults), string.Join("\n", faults));
        DataContext.Tables = _tables;
    }

    /// <summary>
    /// Tables needs no reset here, as the constructor sets it anew for each test.
    /// </summary>
    public void Dispose()
    {
        DataContext.Language = null;
        DataContext.Now = () => DateTime.UtcNow;
    }

    [Fact]
    public void An_id_leads_to_its_table_by_its_prefix()
    {
        // The short id gets its prefix from the method called, while a raw id brings its own. Both
        // must reach the same row.
        Assert.Equal("ItemName_12 en", GetItemNameString("12"));
        Assert.Equal("ItemName_12 en", GetString(EStringPrefix.ItemName, "12"));
        Assert.Equal("ItemName_12 en", GetItemNameStringByRawId("ItemName_12"));
        Assert.Equal("ItemName_12 en", GetString("ItemName_12"));
        Assert.Equal("BuildingName_Farm_2 en", GetString("BuildingName_Farm_2"));
        Assert.Equal("EventHelp_Desc_7 en", GetString("EventHelp_Desc_7"));
        Assert.Equal("ToolTip_Reward en", GetString("ToolTip_Reward"));
        // A known prefix without a row gives null, whereas an id without a known prefix gives an
        // empty text. Digits before the underscore don't count as a prefix, though Enum.TryParse
        // would accept them, and neither does an enum value without a name.
        Assert.Null(GetString("ItemName_13"));
        Assert.Null(GetVipString("2"));
        Assert.Equal("", GetString("Hello"));
        Assert.Equal("", GetString("200_x"));
        Assert.Equal("", GetString((EStringPrefix)163, "x"));
    }

    /// <summary>
    /// The case of the code doesn't matter. For ja, which the rows lack, English steps in. For id
    /// the answer is null: neither the English text nor the row's own id may come out.
    /// </summary>
    [Theory]
    [InlineData("ko", "ItemName_12 ko")]
    [InlineData("KO", "ItemName_12 ko")]
    [InlineData("ja", "ItemName_12 en")]
    [InlineData("id", null)]
    public void The_language_chooses_the_text(string language, string? text)
    {
        DataContext.Language = language;
        Assert.Equal(text, GetItemNameString("12"));
    }

    [Fact]
    public void Rows_keep_only_the_language_they_are_loaded_in()
    {
        // Taken while the tables still hold all languages. The language is set afterwards, so that
        // reading the blob keeps Korean alone.
        var blob = _tables.Serialize(Blob.String);
        DataContext.Language = "ko";
        var tables = new DataTables();
        Assert.True(tables.DeserializeString(blob));
        var row = tables.StringItems.GetDataNode("ItemName_12")!;
        Assert.Equal(("ItemName_12", "ItemName_12 ko", null), (row.Id, row.Ko, row.En));
        // Tables that have dropped languages refuse to be written out again.
        Assert.Throws<InvalidOperationException>(() => tables.Serialize(Blob.String));
    }

    /// <summary>
    /// 93784 seconds are one day, 2 hours, 3 minutes and 4 seconds. A countdown stops at zero, and
    /// the short one leaves out the hours of 3723 seconds. Parts of a unit are cut off, so 3599
    /// seconds are 59 minutes, but "ago" never goes below one minute, even for a time ahead.
    /// UTCDateTimeEnd names the day before.
    /// </summary>
    [Theory]
    [InlineData(ETimeFormat.CountDown, 93784, "1d 02:03:04")]
    [InlineData(ETimeFormat.CountDown, -5, "00:00:00")]
    [InlineData(ETimeFormat.CountDownShort, 3723, "02:03")]
    [InlineData(ETimeFormat.CountDownTotalSecond, 90.9, "90")]
    [InlineData(ETimeFormat.TimeAgo, 30, "1m ago")]
    [InlineData(ETimeFormat.TimeAgo, -90, "1m ago")]
    [InlineData(ETimeFormat.TimeAgo, -3599, "59m ago")]
    [InlineData(ETimeFormat.TimeAgo, -3600, "1h ago")]
    [InlineData(ETimeFormat.TimeAgo, -90000, "1d ago")]
    [InlineData(ETimeFormat.CountUpTotalMinute, -125, "2")]
    [InlineData(ETimeFormat.UTCDateTime, 0, "UTC 03/05 09:07")]
    [InlineData(ETimeFormat.UTCDate, 0, "UTC 2031/3/5")]
    [InlineData(ETimeFormat.UTCDateTimeEnd, 0, "UTC 2031/3/4")]
    [InlineData(ETimeFormat.None, 0, "")]
    public void A_time_becomes_text(ETimeFormat format, double secondsAhead, string text)
    {
        var now = new DateTime(2031, 3, 5, 9, 7, 0, DateTimeKind.Utc);
        DataContext.Now = () => now;
        Assert.Equal(text, GetTimeString(now.AddSeconds(secondsAhead), format));
        // The pattern is put around a text but not around an empty one, which stays empty.
        Assert.Equal(text.Length == 0 ? "" : $"<{text}>", GetTimeString(now.AddSeconds(secondsAhead), format, "<{0}>"));
    }

    [Fact]
    public void A_running_text_tells_when_it_changes()
    {
        var now = new DateTime(2031, 3, 5, 9, 7, 0, DateTimeKind.Utc);
        // The lambda captures the variable, so assigning to now below moves the clock.
        DataContext.Now = () => now;
        var builder = new TimeStringBuilder();
        var end = now.AddSeconds(2);

        Assert.True(builder.Build(end, ETimeFormat.CountDown));
        // The same second gives the same text, so the second call reports no change.
        Assert.False(builder.Build(end, ETimeFormat.CountDown));
        now = now.AddSeconds(1);
        Assert.True(builder.Build(end, ETimeFormat.CountDown));
        Assert.Equal("00:00:01", builder.BuiltString);

        // After exactly one hour the minutes are the same again, but not the text.
        Assert.True(builder.Build(now.AddMinutes(-5), ETimeFormat.CountUpTotalMinute));
        Assert.True(builder.Build(now.AddMinutes(-65), ETimeFormat.CountUpTotalMinute));
        // The earliest date there is has no day before it, so it must come out unchanged and not
        // throw.
        Assert.Equal("UTC 1/1/1", GetTimeString(default(DateTime), ETimeFormat.UTCDateTimeEnd));
    }

    /// <summary>
    /// Each text holds its own id and language, so a result shows which row and column it came
    /// from.
    /// </summary>
    private static string Texts(string table, params string[] ids) =>
        $"<{table}>{string.Concat(ids.Select(id => $"""<Data id="{id}" en="{id} en" ko="{id} ko"/>"""))}</{table}>";
}

/// <summary>
/// The name must equal the one in the Collection attributes, or the tests there would lose this
/// setting.
/// </summary>
[CollectionDefinition(nameof(DataContext), DisableParallelization = true)]
public sealed class SharedContext;
