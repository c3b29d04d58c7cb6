/*
 * Cooks small sound descriptions from a temporary folder and checks the list, the sound files and
 * the findings. Write places a description under "in", and Cook runs the step into "out" and joins
 * its findings into one text, which is empty when all went well. Two tests skip the step and play
 * a description directly to measure the samples.
 */
using Cook;
using Cook.Sounds;
using Xunit;

namespace Tests.Cook.Sounds;

public sealed class SoundStepTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    private string List => Path.Combine(_folder, "out/sounds/list.txt");

    [Fact]
    public void Of_a_broken_description_the_last_good_sound_stays()
    {
        Write("ui/click", "<Sound names='tap'><Strike>A5:0.1</Strike></Sound>");
        Write("ambience/wind", "<Sound bar='1' bars='2' loop='true'><Air>300:2</Air></Sound>");
        Assert.Equal("", Cook());
        var made = Path.Combine(_folder, "out/sounds/ui/click.qoa");
        var (listed, sound) = (File.ReadAllText(List), File.ReadAllBytes(made));
        // One bar of 1 times 2 bars gives the 2 in the second column. The last column holds the
        // ids, starting with the file's own name.
        Assert.Contains("ambience/wind\t2\tloop\twind\n", listed);
        // The click doesn't loop, so its third column is empty; its extra name follows the file's
        // name.
        Assert.EndsWith("\t\tclick tap\n", listed);

        Write("ui/click", "<Sound names='tap'>\n  <Strike>\n    A5:0.1 H5</Strike></Sound>");
        Assert.Equal("click.xml:3:12 'H5' is no pitch: write D4, F#4, Bb3 or a frequency", Cook());
        Assert.Equal((listed, sound.Length), (File.ReadAllText(List), File.ReadAllBytes(made).Length));

        File.Delete(Path.Combine(_folder, "in/sounds/ui/click.xml"));
        Assert.Equal("", Cook());
        Assert.False(File.Exists(made));
        // A deleted description takes its sound file and its ids along, unlike a broken one, which
        // keeps both.
        Assert.Equal(["wind"], SoundStep.IdsIn(Path.Combine(_folder, "out")));
    }

    /// <summary>
    /// In the first row two notes of one beat each put the bar line at beat 3. In the row with 1.25
    /// bars the drum plays at bars 1 and 2, and its second note ends a quarter into bar 2, while
    /// only one bar is allowed.
    /// </summary>
    [Theory]
    [InlineData("<Sound><Pluck>C4:1 D4 | E4</Pluck></Sound>", "1:23 this bar line stands at beat 3 of a bar of 4")]
    [InlineData(
        "<Sound><Banjo>C4</Banjo></Sound>",
        "1:9 there is no instrument Banjo, but Pluck, Flute, Strings, Strike, Drum, Air, Chirp"
    )]
    [InlineData("<Sound><Drum ring='9'>C4</Drum></Sound>", "1:14 ring must be a number from 0.03 to 4, not '9'")]
    [InlineData("<Sound bars='1'><Drum at='1 2'>C4</Drum></Sound>", "1:8 the notes take 1.25 bars")]
    [InlineData("<Sound><Drum/></Sound>", "1:9 Drum has no notes")]
    [InlineData("<Sound>", "Unexpected end of file")]
    public void A_fault_is_told_with_its_place(string text, string fault)
    {
        Write("one", text);
        Assert.Contains(fault, Cook());
    }

    [Fact]
    public void A_loop_carries_its_echo_over_to_the_start()
    {
        // The loop begins with a rest and its only note comes after it, so any sound at the very
        // start must be the echo brought round from the end.
        Write("one", "<Sound bar='1' bars='1' loop='true' room='2'><Drum ring='0.1'>.:0.9 C4:0.1</Drum></Sound>");
        var played = new Performance(SoundReader.Read(Path.Combine(_folder, "in/sounds/one.xml")));
        // The echo must not make the loop longer than its one bar.
        Assert.Equal(1, played.Seconds);
        Assert.True(Loudness.Peak(played.Left[..4800], played.Right[..4800]) > 0.01f);
    }

    /// <summary>Whoever hears one after the other must not reach for the volume.</summary>
    [Fact]
    public void The_games_sounds_neither_clip_nor_stand_out()
    {
        // Goes up a fixed four folders from the built tests to the game's own sounds, so it
        // depends on the depth of the build folder.
        var content = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../../content/sounds"));
        foreach (
            var file in Directory
                .GetFiles(content, "*.xml", SearchOption.AllDirectories)
                .Where(file => !file.Contains("music") && !file.Contains("ambience"))
        )
        {
            var played = new Performance(SoundReader.Read(file));
            // The upper bound keeps a distance from full scale at 1, and the lower one catches a
            // sound that is all but silent.
            Assert.InRange(Loudness.Peak(played.Left, played.Right), 0.02f, 0.85f);
            Assert.InRange(Loudness.Loudest(played.Left, played.Right), -36, -17);
        }
    }

    private void Write(string name, string text)
    {
        var file = Path.Combine(_folder, "in/sounds", name + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    private string Cook()
    {
        var cooking = new Cooking(Path.Combine(_folder, "in"), Path.Combine(_folder, "out"));
        new SoundStep().Run(cooking);
        return string.Join(
            '\n',
            cooking.Findings.Select(finding => $"{Path.GetFileName(finding.File)}:{finding.Line}:{finding.Column} {finding.Cause}")
        );
    }

    public void Dispose() => Directory.Delete(_folder, true);
}
