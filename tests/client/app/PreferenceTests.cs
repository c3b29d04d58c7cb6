/*
 * Tests how OrvekPlayerPrefs keeps values in a file: their round trip, the format on disk, and
 * what happens to files that are damaged or out of reach. Open makes a new instance that loads the
 * file again, as a new start of the game would. Nothing calls a save method, so a setter must
 * write to disk by itself. Each test works in a temporary folder of its own, which Dispose
 * deletes.
 */
using DataCenter;
using Engine;
using MessagePack;
using Xunit;

namespace Verdanth.Tests;

public class PreferenceTests : ClientTest
{
    private readonly string _folder = Directory.CreateTempSubdirectory("prefs").FullName;
    /// <summary>
    /// Hides System.IO.File within this class, which is why the tests write that name in full.
    /// </summary>
    private string File => Path.Combine(_folder, "Test_Prefs");

    private OrvekPlayerPrefs Open()
    {
        var prefs = new OrvekPlayerPrefs();
        prefs.Load(File);
        return prefs;
    }

    [Fact]
    public void Every_kind_of_value_comes_back()
    {
        var prefs = Open();
        prefs.SetInt("int", -7);
        prefs.SetLong("long", long.MaxValue);
        prefs.SetFloat("float", 1e-7f);
        prefs.SetDouble("double", -1234.5);
        prefs.SetBool("bool", true);
        prefs.SetString("text", "성문");
        prefs.SetString("empty", "");
        prefs.SetLongList("list", [5, -3, 12]);

        prefs = Open();
        Assert.Equal(
            (-7, long.MaxValue, 1e-7f, -1234.5, true, "성문"),
            (
                prefs.GetInt("int"),
                prefs.GetLong("long"),
                prefs.GetFloat("float"),
                prefs.GetDouble("double"),
                prefs.GetBool("bool"),
                prefs.GetString("text")
            )
        );
        // A stored empty text reads as the default, although Has still reports the key.
        Assert.Equal(("else", true), (prefs.GetString("empty", "else"), prefs.Has("empty")));
        var list = new List<long> { 1 };
        Assert.True(prefs.TryGetLongList("list", list));
        Assert.Equal([5, -3, 12], list);
        // A list is read from text with commas. The part that is no number is skipped, and the
        // former content of the target list is replaced, so 5,x,12 gives 5 and 12.
        prefs.SetString("list", "5,x,12");
        Assert.True(prefs.TryGetLongList("list", list));
        Assert.Equal([5, 12], list);
        // A value of another kind counts as missing and gives the default.
        Assert.Equal(4, prefs.GetInt("text", 4));
        Assert.False(prefs.TryGetLongList("missing", list));

        prefs.DeleteAll();
        // The file stays and holds only 0xc0, the nil of MessagePack.
        Assert.Equal([0xc0], System.IO.File.ReadAllBytes(File));
        Assert.False(Open().Has("int"));
    }

    /// <summary>Files that other versions of the game have saved may have further bytes behind their content.</summary>
    [Fact]
    public void Short_files_are_plain_and_what_follows_the_map_is_ignored()
    {
        var prefs = Open();
        prefs.SetString("k", new string('v', 58));
        // One byte for the map, two for the key, two for the text's header and 58 for the text
        // make 63. One character more reaches 64, and the content is then wrapped in an extension
        // of type 99, the LZ4 block of MessagePack for C#.
        Assert.Equal(63, new FileInfo(File).Length);
        prefs.SetString("k", new string('v', 59));
        Assert.Equal(99, new MessagePackReader(System.IO.File.ReadAllBytes(File)).ReadExtensionFormatHeader().TypeCode);

        System.IO.File.WriteAllBytes(
            File,
            [.. MessagePackSerializer.Serialize(new Dictionary<string, string> { ["k"] = "v" }, DataSerializer.Options), 1, 2, 3]
        );
        Assert.Equal("v", Open().GetString("k"));
    }

    [Fact]
    public void A_damaged_file_is_kept_beside_a_new_one()
    {
        System.IO.File.WriteAllText(File, "no preferences");
        var prefs = Open();
        prefs.SetInt("a", 1);
        Assert.Equal(1, Open().GetInt("a"));
        Assert.Equal("no preferences", System.IO.File.ReadAllText(File + ".damaged"));
    }

    [Fact]
    public void What_cannot_be_read_for_now_is_not_overwritten()
    {
        Open().SetInt("old", 1);
        var aside = File + ".aside";
        System.IO.File.Move(File, aside);
        // A folder in the file's place makes reading and writing fail although the content, now
        // aside, is intact.
        Directory.CreateDirectory(File);
        var prefs = Open();
        prefs.SetInt("new", 2);
        Assert.Equal(2, prefs.GetInt("new"));

        Directory.Delete(File);
        System.IO.File.Move(aside, File);
        // With the file back, the next write must join what is on disk (old) with what was held in
        // memory meanwhile (new).
        prefs.SetInt("newer", 3);
        prefs = Open();
        Assert.Equal((1, 2, 3), (prefs.GetInt("old"), prefs.GetInt("new"), prefs.GetInt("newer")));
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
