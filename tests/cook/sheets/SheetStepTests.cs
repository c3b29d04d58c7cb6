/*
 * Cooks a copy of the game's sheets in a temporary folder, which each test spoils in its own way.
 * The constructor makes the copy, Edit or a written file puts the fault in, and Run cooks and
 * returns the findings as text. Each Run makes a new Cooking over the same folders, so the blobs
 * of an earlier run are there for the next one. The edits search for exact text in the real
 * sheets, so a change to the game's content may call for a change here.
 */
using System.Text.RegularExpressions;
using Cook;
using Cook.Sheets;
using Cook.Templates;
using Xunit;

namespace Tests.Cook;

/// <summary>The road of the game's own sheets into blobs, with a fault put into a copy of them.</summary>
public sealed class SheetStepTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("cook").FullName;

    public SheetStepTests()
    {
        var sheets = Directory.CreateDirectory(Path.Combine(_folder, "content", "sheets")).FullName;
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        // Climbs from the folder of the built tests to the first one that holds the sheets, so the
        // depth of the build folder doesn't matter. The sheets must lie below some parent folder,
        // or the climb runs out of parents.
        while (!Directory.Exists(Path.Combine(root.FullName, "content", "sheets")))
            root = root.Parent!;
        var own = Path.Combine(root.FullName, "content", "sheets");
        foreach (var sheet in Directory.GetFiles(own, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(sheets, Path.GetRelativePath(own, sheet));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(sheet, copy);
        }
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void The_last_good_blobs_stay_until_every_fault_is_gone()
    {
        Assert.Empty(Run());
        var good = Blobs();
        Assert.Equal(3, good.Count);

        // Puts a minus before every load, so that 20 becomes -20 and falls below the least value
        // of 1.
        Edit("FieldObjectGather.xml", "currencyLoad=\"", "currencyLoad=\"-");
        Assert.Contains(Run(), fault => fault.Contains("FieldObjectGather.xml:") && fault.Contains("'currencyLoad' must be at least 1"));
        Edit("Soldier.xml", "unitTier", "unitTear");
        Assert.Contains(
            Run(),
            fault => fault.Contains("Soldier.xml:") && fault.Contains("has no column 'unitTear'; did you mean 'unitTier'?")
        );
        // Compares paths and write times, so even a blob rewritten with the same content would
        // fail here.
        Assert.Equal(good, Blobs());

        Edit("Soldier.xml", "unitTear", "unitTier");
        Edit("FieldObjectGather.xml", "currencyLoad=\"-", "currencyLoad=\"");
        Assert.Empty(Run());
        // Only the paths are compared, as the clean run may write the files anew with later times.
        Assert.Equal(good.Keys, Blobs().Keys);
    }

    [Theory]
    [InlineData("CommanderSkillLevelUp", """<Data id="Skill_LevelUp2" templateId="2" times="2"/>""", "the row 'Skill_LevelUp1' is missing")]
    [InlineData(
        "FieldObjectSize",
        """<Data fieldObjectType="City"/>""",
        "one 'SubType' without a name must give Interaction and Collision"
    )]
    [InlineData(
        "RallyBasic",
        """<RallyReadyMinute Minute="5" order="2"/><Station isOneTroopPerUser="true" maxTroopSize="1"/>""",
        "the rows count from 1 without gaps"
    )]
    public void Rows_that_do_not_go_together_are_refused(string table, string rows, string cause)
    {
        // Replaces the whole sheet by these few rows, so the fault comes from the rows alone.
        File.WriteAllText(Path.Combine(_folder, "content", "sheets", table + ".xml"), $"<{table}>{rows}</{table}>");
        Assert.Contains(Run(), fault => fault.Contains(table + ".xml") && fault.Contains(cause));
    }

    [Theory]
    [InlineData("TutorialForced.xml", "\"HideAllUI\"", "\"HideAllUi\"", "there is no action 'HideAllUi'")]
    [InlineData("TutorialForced.xml", "\"Temple,2\"", "\"Tempel,2\"", "that takes 'Tempel,2'")]
    [InlineData("TutorialForced.xml", "order=\"15\"", "order=\"17\"", "without gaps")]
    [InlineData("TutorialForced.xml", "nextTemplateId=\"4\"", "nextTemplateId=\"2\"", "names the one below it")]
    [InlineData("GuideMission.xml", "prevQuest=\"Roads_Range\"", "prevQuest=\"Hearth_Wall\"", "a mission above it in its chapter")]
    [InlineData("GuideMission.xml", "prevChapter=\"Roads\"", "prevChapter=\"Hearth\"", "names the one above it")]
    public void A_slip_in_the_tutorial_or_the_story_is_told_with_file_and_line(string sheet, string text, string slip, string cause)
    {
        Edit(sheet, text, slip);
        // The cause alone isn't enough: the finding must also give the sheet and a line number
        // after it.
        Assert.Contains(Run(), fault => Regex.IsMatch(fault, $@"{sheet}:\d+") && fault.Contains(cause));
    }

    [Theory]
    [InlineData("FieldObjectOccupiedBuilding.xml", "subType=\"LokiSanctuary\"", "subType=\"Other\"", "no state setting for LokiSanctuary")]
    [InlineData("BuildingTemple.xml", "Fountain", "Lamp", "nobody could put it up")]
    [InlineData("DecoResource.xml", "age=\"1..5\"", "age=\"1..4\"", "for each age")]
    [InlineData("ResupplyList.xml", "Accelerate_Drill_$tier", "Accelerate_Drill_2", "must name Accelerate_Drill_1")]
    public void What_nobody_could_use_is_refused(string sheet, string text, string slip, string cause)
    {
        Edit(sheet, text, slip);
        Assert.Contains(Run(), fault => fault.Contains(cause));
    }

    [Fact]
    public void Old_tables_that_no_longer_fit_do_not_hide_a_fault_in_the_sheets()
    {
        // The clean run makes the blobs that are then spoilt.
        Assert.Empty(Run());
        foreach (var path in Blobs().Keys)
        {
            // These bytes of the seal tell the version of the tables' classes.
            var blob = File.ReadAllBytes(path);
            blob[^12] ^= 1;
            File.WriteAllBytes(path, blob);
        }
        Edit("Soldier.xml", "unitTier", "unitTear");
        // Made here and not through Run, because the keys are looked up in the same cooking after
        // the step.
        var cooking = new Cooking(Path.Combine(_folder, "content"), Path.Combine(_folder, "output"));
        new SheetStep().Run(cooking);
        // When the tables can't be read, a lookup accepts even a name like "Nobody", so no
        // follow-up faults are reported about missing rows. The fault in the sheet must still be
        // among the findings.
        Assert.True(new RowKeys(cooking).Has("Soldier", "Nobody"));
        Assert.NotEmpty(cooking.Findings);
    }

    private List<string> Run()
    {
        var cooking = new Cooking(Path.Combine(_folder, "content"), Path.Combine(_folder, "output"));
        new SheetStep().Run(cooking);
        return [.. cooking.Findings.Select(finding => finding.ToString())];
    }

    /// <summary>
    /// Each blob's path with the time it was last written, which shows whether a run has touched
    /// it.
    /// </summary>
    private Dictionary<string, DateTime> Blobs() =>
        Directory.GetFiles(Path.Combine(_folder, "output", "data")).Order().ToDictionary(file => file, File.GetLastWriteTimeUtc);

    private void Edit(string sheet, string text, string other)
    {
        var path = Path.Combine(_folder, "content", "sheets", sheet);
        var before = File.ReadAllText(path);
        // Fails if the text is no longer in the sheet. Otherwise the replacement would do nothing
        // and the test would look for a fault that was never made.
        Assert.Contains(text, before);
        File.WriteAllText(path, before.Replace(text, other));
    }
}
