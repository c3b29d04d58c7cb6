/*
 * Takes the design tables through their binary form and back, and pins down the bytes that form
 * consists of. The constructor loads the tables from the content for each test, as xUnit creates a
 * new instance every time, and puts them into the static DataContext. Tests of damage serialize
 * the blob Cooked, alter it and pass it to Refusal, which returns the logged message and the
 * tables that were left. The others call MessagePack directly with DataSerializer.Options.
 */
using DataCenter;
using MessagePack;
using NetworkMessage;
using Xunit;

namespace Tests.Data;

/// <summary>Blobs as the game finds them: whole, damaged, or from another version.</summary>
[Collection(nameof(DataContext))]
public class BlobTests
{
    private readonly DataTables _tables = new();

    public BlobTests()
    {
        Assert.True(_tables.InitializeWithCustomLoader(SheetFolder.Content, out var faults), string.Join("\n", faults));
        DataContext.Tables = _tables;
    }

    [Fact]
    public void What_is_written_loads_again()
    {
        var folder = Directory.CreateTempSubdirectory("blobs").FullName;
        foreach (var blob in Enum.GetValues<Blob>())
            File.WriteAllBytes(DataTables.PathOf(folder, blob), _tables.Serialize(blob));

        var loaded = DataTables.Load(folder);

        Assert.All(loaded.GetLoaders(), loader => Assert.NotNull(loader.AnyRoot));
        Assert.Equal(
            _tables.GeneralSettingCustomLoader.GetValue(EGeneralSetting.MailMaxCount),
            loaded.GeneralSettingCustomLoader.GetValue(EGeneralSetting.MailMaxCount)
        );
        // Equal bytes after a second pass compare every value in the blob at once, beyond the
        // single setting above.
        Assert.Equal(_tables.Serialize(Blob.Cooked), loaded.Serialize(Blob.Cooked));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_damaged_blob_is_refused_whole_and_named()
    {
        var blob = _tables.Serialize(Blob.Cooked);
        // One flipped bit amid the tables is enough: the blob is refused before any table is
        // filled.
        blob[blob.Length / 2] ^= 1;
        Assert.Equal("The design data is damaged. Cook the content again.", Refusal(blob, out var tables));
        Assert.All(tables.GetLoaders(), loader => Assert.Null(loader.AnyRoot));
    }

    [Fact]
    public void A_blob_of_another_version_is_refused_whole_and_named()
    {
        var blob = _tables.Serialize(Blob.Cooked);
        // This byte belongs to what tells the version, so the flip brings another message than one
        // amid the tables.
        blob[^12] ^= 1;
        Assert.Equal("The design data was cooked for another version of the game. ./play cooks the content anew.", Refusal(blob, out _));
    }

    [Fact]
    public void A_blob_that_breaks_off_leaves_whole_tables_and_no_half_one()
    {
        // Without its seal a blob is only the tables' values, back to back.
        var blob = _tables.Serialize(Blob.Cooked)[..^17];
        // The cut reaches into the table that is loaded last. Its name is known only at run time,
        // hence the reflection below; that table stays null while an earlier one is there.
        var last = _tables.GetLoaders().Last(static loader => loader.Blob == Blob.Cooked).Table;
        Assert.StartsWith($"The table {last} cannot be read: ", Refusal(blob, out var tables));
        Assert.Null(typeof(DataTables).GetProperty(last)!.GetValue(tables));
        Assert.NotNull(tables.FieldObjectRaidBoss);
    }

    [Fact]
    public void A_table_is_a_plain_value_when_short_and_compressed_when_long()
    {
        var short_ = MessagePackSerializer.Serialize(_tables.CheatData, DataSerializer.Options, TestContext.Current.CancellationToken);
        var long_ = MessagePackSerializer.Serialize(_tables.GeneralSetting, DataSerializer.Options, TestContext.Current.CancellationToken);
        // An array of two members, an empty list and an empty map.
        Assert.Equal([0x92, 0x90, 0x80], short_);
        // MessagePack's LZ4 block: c8 opens an extension with a length of two bytes, so its type,
        // 99, is at index 3. The d2 after it starts a 32-bit integer, the length before
        // compression.
        Assert.Equal([0xc8, 99], [long_[0], long_[3]]);
        Assert.Equal(0xd2, long_[4]);
    }

    [Fact]
    public void Members_that_are_missing_keep_defaults_and_surplus_ones_are_skipped()
    {
        // Without compression the bytes below can be written by hand.
        var options = DataSerializer.Options.WithCompression(MessagePackCompression.None);
        // ["A", 5, {"x": [1]}] where the row has two members, and an empty row.
        var list = MessagePackSerializer.Deserialize<DataCenter.SkillFunctionSet.Root>(
            new byte[] { 0x91, 0x92, 0x93, 0xa1, (byte)'A', 5, 0x81, 0xa1, (byte)'x', 0x91, 1, 0x90 },
            options,
            TestContext.Current.CancellationToken
        );
        // The first row drops its third member, a nested map, and the reader still finds the start
        // of the next row. The empty row gets null and 0.
        Assert.Equal([("A", 5), (null!, 0)], list.DataList.Select(row => (row.Id, row.TemplateId)));
        // The bytes hold the list alone, yet the lookup by key works and returns the very object
        // from the list.
        Assert.Same(list.DataList[0], list.GetDataNode("A"));
        Assert.Null(
            MessagePackSerializer.Deserialize<DataCenter.SkillFunctionSet.Root?>(
                new byte[] { 0xc0 },
                options,
                TestContext.Current.CancellationToken
            )
        );
    }

    /// <summary>
    /// The number takes the shortest form that fits: 2 and -1 need one byte, 222 (de) needs a cc
    /// before it, 4096 (1000) a cd, and -200 (ff38 as a signed 16-bit number) a d1.
    /// </summary>
    [Theory]
    [InlineData(EStuffType.Item, new byte[] { 2 })]
    [InlineData(EFieldObjectType.None, new byte[] { 0xff })]
    [InlineData(ECivilizationType.None, new byte[] { 0xff })]
    [InlineData(EProfileImageType.Photo, new byte[] { 0xcc, 0xde })]
    [InlineData(EAllianceUpdateType.Language, new byte[] { 0xcd, 0x10, 0x00 })]
    [InlineData((EStuffType)(-200), new byte[] { 0xd1, 0xff, 0x38 })]
    public void An_enumeration_travels_as_a_short_number(Enum value, byte[] bytes)
    {
        var cancellation = TestContext.Current.CancellationToken;
        Assert.Equal(bytes, MessagePackSerializer.Serialize(value.GetType(), value, DataSerializer.Options, cancellation));
        Assert.Equal(value, MessagePackSerializer.Deserialize(value.GetType(), bytes, DataSerializer.Options, cancellation));
        // The nullable form of the type must read the same bytes, with no mark of its own.
        Assert.Equal(
            value,
            MessagePackSerializer.Deserialize(
                typeof(Nullable<>).MakeGenericType(value.GetType()),
                bytes,
                DataSerializer.Options,
                cancellation
            )
        );
    }

    [Fact]
    public void Preferences_are_stored_and_other_dictionaries_are_refused()
    {
        var cancellation = TestContext.Current.CancellationToken;
        Assert.Equal(
            [0x81, 0xa1, (byte)'a', 0xa1, (byte)'b'],
            MessagePackSerializer.Serialize(new Dictionary<string, string> { ["a"] = "b" }, DataSerializer.Options, cancellation)
        );
        // The dictionary is empty, so it is the type that is refused and not a value in it.
        Assert.ThrowsAny<MessagePackSerializationException>(() =>
            MessagePackSerializer.Serialize(new Dictionary<string, int>(), DataSerializer.Options, cancellation)
        );
    }

    /// <summary>
    /// Loads a blob that must fail and returns all that was logged, run together, so a second
    /// message would break an exact comparison. LogError is shared by everyone who uses
    /// DataContext, hence it is put back before returning.
    /// </summary>
    private static string Refusal(byte[] blob, out DataTables tables)
    {
        var told = "";
        var before = DataContext.LogError;
        DataContext.LogError = message => told += message;
        tables = new DataTables();
        Assert.False(tables.DeserializeCommon(blob));
        DataContext.LogError = before;
        return told;
    }
}
