/*
 * Tries the ways to find a row on a small set of hand-written sheets: references, keys of several
 * columns, custom loaders and the search by node type. The constructor writes the sheets, loads
 * them with two known faults and puts the tables into the static DataContext. Further tests
 * measure that lookups allocate nothing, and rewrite sheets on disk to see what a reload takes up
 * or refuses. Rows and numbers in _sheets are chosen for particular tests, so changing one there
 * changes what is expected below.
 */
using DataCenter;
using NetworkMessage;
using Xunit;

namespace Tests.Data;

/// <summary>Finding rows: through references, by several columns, and by what single tables offer beyond their maps.</summary>
[Collection(nameof(DataContext))]
public sealed class LookupTests : IDisposable
{
    /// <summary>
    /// The two maps point at each other: map 1 has area 10 and a pass to 30 - 10 = 20, map 2 has
    /// area 20 and a pass to 10. The box entries are out of order by index, and "gold" is written
    /// small on purpose of the lookup.
    /// </summary>
    private readonly SheetFolder _sheets = SheetFolder.Whole(
        ("CommanderBasicSet.xml", """<CommanderBasicSet><Data id="Set" commanderBasicId="Lea" level="1" grade="1"/></CommanderBasicSet>"""),
        (
            "CommanderBasic.xml",
            """
            <CommanderBasic><Data id="Lea" templateId="3" rarity="Normal" displayOrder="1" godPower="1" ragePoint="1" useAble="true" summonNeedStatueAmount="1" overlapRewardStatueAmount="1"
                abilityUnlockLevel="1" facePortraitPath="" backgroundImagePath="" animationKey="" blessingId="B" civilizationId="Common"><StatueData stuffType="Item" stuffId="Chest"/></Data></CommanderBasic>
            """
        ),
        ("CommanderBlessing.xml", """<CommanderBlessing><Data id="B" templateId="1" deployBuildingId="Temple"/></CommanderBlessing>"""),
        ("TroopPreset.xml", """<TroopPreset><Data id="P" templateId="1" mainCommanderBasicSet="Set"/></TroopPreset>"""),
        (
            "FieldStage.xml",
            """
            <FieldStage><Repeat map="1 2"><Data mapIndex="$map"><StageData stageId="1">
              <AreaData areaId="A" templateId="$(map * 10)" areaTemplate=""><PassData passTemplateId="1" areaTemplateId="$(30 - map * 10)" partOpenedBattleArea="true"/></AreaData>
            </StageData></Data></Repeat></FieldStage>
            """
        ),
        (
            "CommanderSkillLevelUp.xml",
            """<CommanderSkillLevelUp><Repeat n="1..2"><Data id="Skill_LevelUp$n" templateId="$n" times="$n"/></Repeat></CommanderSkillLevelUp>"""
        ),
        (
            "MailRestriction.xml",
            """<MailRestriction><Data category="System" isList="false" saveCount="1" sendCount="1" expireHours="5"/><Data category="System" isList="true" saveCount="1" sendCount="1" expireHours="7"/></MailRestriction>"""
        ),
        ("ItemNormal.xml", Item("Chest", 7)),
        (
            "Currency.xml",
            """<Currency><CurrencyData id="Gold" icon="" digit="0" currencyMax="9" currencyMin="0" isTradable="true"/></Currency>"""
        ),
        (
            "Box.xml",
            """
            <Box><Data id="Chest" templateId="1">
              <BoxData stuffId="Chest" stuffType="Box" stuffAmount="2" index="3"/><BoxData stuffId="gold" stuffType="Currency" stuffAmount="500" index="1"/>
              <AllianceGiftData stuffId="Nothing" stuffType="AllianceGift" stuffAmount="1" index="2"/>
            </Data></Box>
            """
        ),
        ("Package.xml", "<Package/>")
    );

    private readonly DataTables _tables = new();

    public LookupTests()
    {
        // Of what rows name, only texts, the blessing's building and the alliance's gift are missing.
        _tables.InitializeWithCustomLoader(_sheets, out var faults);
        // The result of the load is not asserted, as these faults belong to the data. Pinning the
        // whole list makes any further broken reference in the sheets above show up here.
        Assert.Equal(
            [
                "there is no AllianceGift 'Nothing'",
                "[Datasheet Error] CommanderBlessing.Data@deployBuildingId's value[Temple] does not exist in BuildingBasic.Data@id",
            ],
            faults.Select(fault => fault.Cause).Where(cause => !cause.StartsWith("there is no text"))
        );
        Assert.True(_tables.InitializeCustomLoaderOnly());
        // This is static and outlives the test; being in the DataContext collection keeps the
        // class from running alongside others of that collection.
        DataContext.Tables = _tables;
    }

    /// <summary>
    /// xunit calls this after each test; the folder must last until then, because the reload test
    /// rewrites a sheet in it.
    /// </summary>
    public void Dispose() => _sheets.Dispose();

    [Fact]
    public void A_reference_leads_to_its_row()
    {
        var troop = _tables.TroopPreset.GetDataNode("P")!;
        var commander = troop.RefNodeBy_MainCommanderBasicSet()!.RefNodeBy_CommanderBasicId()!;
        Assert.Equal("Lea", commander.Id);
        // The preset names no second commander, so the reference is null rather than an error. The
        // blessing does name a building, but its row is missing, as the constructor's faults say.
        Assert.Null(troop.RefNodeBy_SubCommanderBasicSet());
        Assert.Null(commander.RefNodeBy_BlessingId()!.RefNodeBy_DeployBuildingId());

        // Areas are searched through all maps.
        var pass = _tables.FieldStage.GetDataNode(1)!.StageDataList[0].AreaDataList[0].PassDataList[0];
        // The pass stands on map 1 but leads to area 20, which only map 2 has.
        Assert.Same(_tables.FieldStage.GetDataNode(2)!.StageDataList[0].AreaDataList[0], pass.RefNodeBy_AreaTemplateId());
    }

    [Fact]
    public void Tables_answer_what_they_alone_are_asked()
    {
        // Both rows are of category System and differ only in isList: true has 7 hours, false has
        // 5.
        Assert.Equal(7, _tables.MailRestriction.GetDataNode(EMailCategory.System, true)!.ExpireHours);
        Assert.Null(_tables.MailRestriction.GetDataNode(EMailCategory.Report, true));
        Assert.Equal(2, _tables.CommanderSkillLevelUpCustomLoader.GetSkillLevelUpNode(2)!.Times);
        Assert.Null(_tables.CommanderSkillLevelUpCustomLoader.GetSkillLevelUpNode(3));
        // Rewards come sorted by index 1, 2, 3 and not as written. The missing gift keeps its
        // place as null, and the entry of type Box comes out as the item "Chest" with the item's
        // template id 7, not the box's 1.
        Assert.Equal(
            [(EStuffType.Currency, (int)ECurrencyType.Gold, 500L), null, (EStuffType.Item, 7, 2L)],
            _tables
                .BoxCustomLoader.GetRewards("Chest")
                .Select(reward => reward is null ? default((EStuffType, int, long)?) : (reward.type, reward.templateId, reward.amount))
        );
        // An unknown box gives an empty list, not null.
        Assert.Empty(_tables.BoxCustomLoader.GetRewards("Nothing"));
    }

    [Fact]
    public void Looking_up_allocates_nothing()
    {
        var mails = _tables.MailRestriction;
        void LookUp()
        {
            _ = _tables.TroopPreset.GetDataNode("P")!.RefNodeBy_MainCommanderBasicSet()!.RefNodeBy_CommanderBasicId();
            _ = _tables.CommanderBasic.GetDataNodeByIndex(3);
            _ = mails.GetDataNode(EMailCategory.System, true);
            _ = StringTable.GetItemNameString("Chest");
            _ = _tables.GeneralSettingCustomLoader.GetValue(EGeneralSetting.MailMaxCount);
        }

        // The first round takes the one-time costs, such as compiling the methods, so that only
        // the second is measured. The counter is that of this thread, so others do not disturb it.
        LookUp();
        var before = GC.GetAllocatedBytesForCurrentThread();
        LookUp();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void The_first_node_of_a_type_is_found_in_the_first_table_that_has_such()
    {
        Assert.Equal(2, _tables.FindFirstNode<DataCenter.FieldStage.DataNode>(row => row.MapIndex > 1)!.MapIndex);
        // The search goes down into nested nodes: area 10 on map 1 is refused and area 20 on map 2
        // is found.
        Assert.Equal(20, _tables.FindFirstNode<DataCenter.FieldStage.AreaDataNode>(area => area.TemplateId > 10)!.TemplateId);
        Assert.Null(_tables.FindFirstNode<DataCenter.FieldStage.PassDataNode>(_ => false));
        // Even a condition that accepts everything gives null when there is no node of the type.
        Assert.Null(_tables.FindFirstNode<DataCenter.FormulaTemplate.ExpressionNode>(_ => true));
    }

    [Fact]
    public void A_table_loads_again_on_its_own_or_stays_as_it_was()
    {
        var sheet = Path.Combine(_sheets, "CommanderSkillLevelUp.xml");
        // Widens the repeat by one, so a third row exists only after a reload that worked.
        File.WriteAllText(sheet, File.ReadAllText(sheet).Replace("1..2", "1..3"));
        Assert.True(_tables.CustomLoaders.Reload(_tables.CustomLoaders.Loaders.CommanderSkillLevelUpLoader));
        Assert.NotNull(_tables.CommanderSkillLevelUpCustomLoader.GetSkillLevelUpNode(3));

        // Misnames a required column, so the reload must fail; row 3 being there still shows that
        // the rows loaded before were kept.
        File.WriteAllText(sheet, File.ReadAllText(sheet).Replace("times", "time"));
        Assert.False(_tables.CustomLoaders.Reload(_tables.CustomLoaders.Loaders.CommanderSkillLevelUpLoader));
        Assert.NotNull(_tables.CommanderSkillLevelUpCustomLoader.GetSkillLevelUpNode(3));
    }

    [Fact]
    public void Only_written_sheets_of_reloadable_tables_load_again()
    {
        using var folder = SheetFolder.Whole();
        var loaders = new CustomLoaders(folder);
        Assert.True(loaders.Load(out _));
        // The roots are held to tell by identity which tables were loaded anew.
        var cheats = loaders.Loaders.CheatDataLoader.Root;
        var packages = loaders.Loaders.PackageLoader.Root;
        Assert.Equal(40, loaders.GetVersion(EReloadableLoaderType.CheatDataLoader)!.HashKey.Length);

        // Only the file's time changes, not its content. A minute ahead makes it surely later than
        // the time noted at loading, which may be just a moment ago.
        File.SetLastWriteTimeUtc(Path.Combine(folder, "CheatData.xml"), DateTime.UtcNow.AddMinutes(1));
        Assert.True(loaders.ReloadModified());
        Assert.NotSame(cheats, loaders.Loaders.CheatDataLoader.Root);
        Assert.Same(packages, loaders.Loaders.PackageLoader.Root);
        // The reload has taken over the new time, so the same file no longer counts as modified.
        Assert.False(loaders.GetVersion(EReloadableLoaderType.CheatDataLoader)!.CheckModifiedFile());
    }

    /// <summary>
    /// Builds an ItemNormal row from the columns of its type, so a new required column needs no
    /// change here. Nullable value columns are left out.
    /// </summary>
    private static string Item(string id, int templateId)
    {
        var columns = typeof(DataCenter.ItemNormal.DataNode)
            .GetProperties()
            .Where(member =>
                member.Name != "Key" && !member.Name.EndsWith("_Id") && Nullable.GetUnderlyingType(member.PropertyType) is null
            )
            .Select(member => (Name: char.ToLowerInvariant(member.Name[0]) + member.Name[1..], Type: member.PropertyType))
            .Select(column =>
                column switch
                {
                    ("id", _) => $"id='{id}'",
                    ("templateId", _) => $"templateId='{templateId}'",
                    (_, { IsEnum: true }) => $"{column.Name}='{Enum.GetNames(column.Type)[0]}'",
                    _ when column.Type == typeof(string) => $"{column.Name}=''",
                    _ when column.Type == typeof(bool) => $"{column.Name}='false'",
                    (_, { IsValueType: true }) => $"{column.Name}='1'",
                    _ => "",
                }
            );
        return $"<ItemNormal><Data {string.Join(" ", columns)}/></ItemNormal>";
    }
}
