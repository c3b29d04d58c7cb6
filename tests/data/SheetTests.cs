/*
 * Feeds small sheets, written to a temporary folder, to the table loaders and compares the faults
 * or rows that come out. Some tests load one table through its own loader and read ErrorMessage or
 * Root. Others load a whole folder through InitializeWithCustomLoader, which also checks
 * references between sheets and gives back a list of faults. The last ones cover formulas:
 * repeated rows, functions from formulas.txt and single expressions.
 */
using DataCenter;
using Xunit;

namespace Tests.Data;

/// <summary>What `cook` says of sheets with faults, and what it makes of formulas.</summary>
public class SheetTests
{
    /// <summary>
    /// A row without faults of its own. Its id leads to the texts UnitName_Guard and
    /// UnitDesc_Guard, which a whole folder must have as well.
    /// </summary>
    private const string Soldier =
        """<Data id="Guard" templateId="1" unitCategory="Infantry" unitAppearance="Infantry" unitTier="1" attackPower="1" defensePower="1" healthPower="1" moveSpeed="1.5" resourceLoad="1" godPower="1" trainingTime="1" hospitalTime="1" facePortraitPath="" animationKey="" isTrainable="true"/>""";

    [Theory]
    [InlineData("Effects", """<Data id="A" ref="x" colour="red"/>""", "2:22: 'Data' has no column 'colour'")]
    [InlineData(
        "Effects",
        """<Data id="A" reff="x"/>""",
        "2:2: 'ref' is missing in 'Data'",
        "2:14: 'Data' has no column 'reff'; did you mean 'ref'?"
    )]
    [InlineData("Effects", """<Date id="A" ref="x"/>""", "2:2: 'Effects' has no element 'Date'; did you mean 'Data'?")]
    [InlineData("Effects", """<Data id="A" ref="x"/><Data id="A" ref="y"/>""", "2:24: DataTag has duplicated key:A")]
    [InlineData("Effects", "<Data id='A' ref='x'", "3:1: Name cannot begin with the '<' character, hexadecimal value 0x3C.")]
    [InlineData("ServerList", "words", "1:13: text has no place in 'ServerList'; values are attributes")]
    [InlineData("SkillFunctionSet", """<Data id="A" templateId="1,5"/>""", "2:14: templateId: '1,5' is no whole number")]
    [InlineData(
        "SkillFunctionSet",
        """<Data id="A" templateId="7"/><Data id="B" templateId="7"/>""",
        "2:31: DataTag has duplicated key:B (another row has 7)"
    )]
    [InlineData("VipDailyPoint", """<Data id="A" templateId="1" checkInDay="1" vipPointAmount="2"/>""")]
    [InlineData(
        "FieldObjectBasic",
        """<Data id="A" type="Citty" isRallyTarget="maybe" unitPrioritySet="3"/>""",
        "2:14: type: 'Citty' is no EFieldObjectType; did you mean 'City'?",
        "2:27: isRallyTarget: 'maybe' is neither true nor false",
        "2:49: unitPrioritySet: '3' is no EUnitPrioritySet: Normal, Gather, Npc, City, UserTroop, RallyTroop, AllianceBuilding"
    )]
    [InlineData(
        "BattleText",
        """<Data id="A" templateId="1" duration="1"><UI portraitImagePath="" stringId=""/><Offset offset="(1.0, 2.5, -3.0)"/></Data>""",
        "2:88: offset: '(1.0, 2.5, -3.0)' is no position, which reads: x=1.5, y=0, z=-2"
    )]
    [InlineData(
        "CommanderLevel",
        """<Data rarity="Myth" level="1" needGrade="1" godPower="1" getAbilityPoint="0" requiredExp="1"/><Data rarity="Myth" level="1" needGrade="1" godPower="1" getAbilityPoint="0" requiredExp="1"/>""",
        "2:96: DataTag has duplicated key:(Myth, 1)"
    )]
    public void A_fault_is_told_with_its_place(string table, string rows, params string[] faults)
    {
        using var folder = new SheetFolder((table + ".xml", $"<{table}>\n{rows}\n</{table}>"));
        var loader = new DataTables().GetLoaders().Single(loader => loader.Table == table);

        var loaded = loader.Load(folder);

        // Each line of the message is cut after ".xml:", which is 5 characters long, so that line,
        // column and cause remain without the folder. A successful load counts as an empty list
        // and so fails a case that expects faults.
        Assert.Equal(faults, loaded ? [] : loader.ErrorMessage.Split("\r\n").Select(fault => fault[(fault.IndexOf(".xml:") + 5)..]));
        Assert.Equal(loaded, loader.AnyRoot is not null);
    }

    [Fact]
    public void All_faults_of_all_sheets_are_found_at_once()
    {
        // Each sheet brings its own kind of fault: a soldier without texts, references to rows
        // that don't exist, a missing column, and a Korean text left out although ko is among the
        // languages.
        using var folder = SheetFolder.Whole(
            ("Soldier.xml", $"<Soldier>{Soldier}</Soldier>"),
            (
                "TroopPreset.xml",
                """<TroopPreset><Data id="P" templateId="1" mainCommanderBasicSet="Nobody"><Soldier id="Guart" count="1"/></Data></TroopPreset>"""
            ),
            ("Effects.xml", """<Effects><Data id="A"/></Effects>"""),
            ("LanguageSetting.xml", LanguageSetting("en", "ko")),
            (
                "StringSystem.xml",
                """<StringSystem><Data id="LanguageName_en" en="English" ko="영어"/><Data id="LanguageName_ko" en="Korean"/></StringSystem>"""
            )
        );
        // Whole has written an empty Stat.xml. It must be gone, not empty, to be told as missing.
        File.Delete(Path.Combine(folder, "Stat.xml"));

        Assert.False(new DataTables().InitializeWithCustomLoader(folder, out var faults));

        // The comparison includes the order: by sheet, then by place, and for the two texts
        // missing at the same place by their wording.
        Assert.Equal(
            [
                "Effects.xml:1:11: 'ref' is missing in 'Data'",
                "Soldier.xml:1:11: there is no text 'UnitDesc_Guard' in StringItems",
                "Soldier.xml:1:11: there is no text 'UnitName_Guard' in StringItems",
                "Stat.xml: this sheet is missing; an empty root element is enough",
                "StringSystem.xml:1:65: the text 'LanguageName_ko' has no 'ko'",
                "TroopPreset.xml:1:42: [Datasheet Error] TroopPreset.Data@mainCommanderBasicSet's value[Nobody] does not exist in CommanderBasicSet.Data@id",
                "TroopPreset.xml:1:82: [Datasheet Error] TroopPreset.Data.Soldier@id's value[Guart] does not exist in Soldier.Data@id",
            ],
            faults.Select(fault => fault.ToString().Replace(folder + "/", ""))
        );
    }

    [Fact]
    public void A_setting_without_a_row_is_named()
    {
        using var folder = SheetFolder.Whole();
        var sheet = Path.Combine(folder, "GeneralSetting.xml");
        // Renaming the id leaves the row in place but takes away the one that the setting looks
        // for, so exactly one fault is expected.
        File.WriteAllText(sheet, File.ReadAllText(sheet).Replace("\"MailMaxCount\"", "\"MailCount\""));

        Assert.False(new DataTables().InitializeWithCustomLoader(folder, out var faults));
        Assert.Contains("There is no row for MailMaxCount.", Assert.Single(faults).Cause);
    }

    [Fact]
    public void Rows_come_out_of_formulas()
    {
        // The lists in kind and base are walked in step: Gold goes with 100, Wood with 30. The
        // inner loop runs n from 1 to 3 for each pair, and the condition in when drops Gold_2
        // alone. The name in checkInDay is defined nowhere, so the first load must fail.
        using var folder = new SheetFolder(
            (
                "formulas.txt",
                """
                # what a level costs
                cost(base, level) = nice(base * 1.5 ^ (level - 1))
                """
            ),
            (
                "VipDailyPoint.xml",
                """
                <VipDailyPoint>
                  <Repeat kind="Gold Wood" base="100 30">
                    <Repeat n="1..3">
                      <Data id="$(kind)_$n" templateId="$((kind = 'Gold' ? 0 : 10) + n)" checkInDay="$cost_is_no_value" vipPointAmount="$(cost(base, n))" when="n != 2 or kind = 'Wood'"/>
                    </Repeat>
                  </Repeat>
                </VipDailyPoint>
                """
            )
        );
        var loader = new DataTables().CustomLoaders.Loaders.VipDailyPointLoader;

        Assert.False(loader.Load(folder));
        // The fault names the values of the loops around the row, since one line of the sheet
        // stands for many rows.
        Assert.Contains("checkInDay: there is no value 'cost_is_no_value' (for kind = Gold, base = 100, n = 1)", loader.ErrorMessage);

        var sheet = Path.Combine(folder, "VipDailyPoint.xml");
        File.WriteAllText(sheet, File.ReadAllText(sheet).Replace("$cost_is_no_value", "$(n - 1)"));
        // The same loader is used again, so a failed load must not spoil the next one.
        Assert.True(loader.Load(folder), loader.ErrorMessage);
        // Gold at level 3 costs 100 * 1.5 ^ 2 = 225, which nice turns into 230. Wood gives 30, 45
        // and 67.5, the last of which becomes 68. Rows keep the order of the loops, the outer one
        // first.
        Assert.Equal(
            [("Gold_1", 1, 100L), ("Gold_3", 3, 230L), ("Wood_1", 11, 30L), ("Wood_2", 12, 45L), ("Wood_3", 13, 68L)],
            loader.Root.DataList.Select(row => (row.Id, row.TemplateId, row.VipPointAmount))
        );
    }

    /// <summary>
    /// The power binds before the product: 1 + 2 * 9 - 0.5 = 18.5. The sum of 0.1 and 0.2 must not
    /// show the tail that binary fractions leave. The second argument of round is the step, so 7
    /// goes to 5, and pick counts from 1. A dollar sign that begins no formula stays, two become
    /// one, and braces are left alone.
    /// </summary>
    [Theory]
    [InlineData("$(1 + 2 * 3 ^ 2 - 4 / 8)", "18.5")]
    [InlineData("$(-(2 + 1) % 2)", "-1")]
    [InlineData("$(0.1 + 0.2)", "0.3")]
    [InlineData("$(round(7, 5)) $(ceil(1.2)) $(max(2, 3)) $(pick(2, 'a', 'b'))", "5 2 3 b")]
    [InlineData("{0} costs 5$ or $$4", "{0} costs 5$ or $4")]
    public void A_formula_is_worked_out(string text, string result)
    {
        // The formula stands in a text column, so the result is compared exactly as it is written
        // out.
        using var folder = new SheetFolder(("ServerList.xml", $"""<ServerList><Data id="a" ip="{text}"/></ServerList>"""));
        var loader = new DataTables().CustomLoaders.Loaders.ServerListLoader;
        Assert.True(loader.Load(folder), loader.ErrorMessage);
        Assert.Equal(result, loader.Root.DataList[0].Ip);
    }

    /// <summary>
    /// Numbers the languages from 0 in the order given, so en gets 0 and ko gets 1.
    /// </summary>
    private static string LanguageSetting(params string[] codes) =>
        $"<LanguageSetting>{string.Concat(codes.Select((code, i) => $"""<Data id="{code}" order="{i}" formatType="Digit3" communityURLFacebook="" communityFBURLFacebook="" communityURLDiscord=""/>"""))}</LanguageSetting>";
}
