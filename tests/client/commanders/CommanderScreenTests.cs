/*
 * Drives the commander screens as a player would, with taps, button presses and Escape, and then
 * checks the scene, the client's commander data and the realm's replies. Most tests start with
 * Open, which starts the game, may set up the commanders with a cheat and shows one of them in the
 * commander scene. Press and Arrive then lead from screen to screen, and Stage gives the figure
 * behind the current one. Requests are answered only while frames run, so a result is awaited with
 * Until or Arrive before it is checked. Some tests change the realm's data directly to bring about
 * a refusal or a particular level.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;
using static Verdanth.CommanderShortcut.EShortcutCommanderSceneSelectType;

namespace Verdanth.Tests;

/// <summary>Tests the screens on which commanders are shown and improved.</summary>
public sealed class CommanderScreenTests : StageTest
{
    /// <summary>
    /// Read anew at each use, so it follows a change of scene. The cast throws if the current scene
    /// has no commander stage, so a test must have arrived at such a screen first.
    /// </summary>
    private static CommanderScene3DFullBehaviour Stage =>
        (CommanderScene3DFullBehaviour)UISceneManager.Instance.CurrentScene!.SceneBehaviour!;

    /// <summary>
    /// Returns the client's own commander object, which later asserts read again to see what a
    /// purchase changed. The cheat has to run before the scene opens, so that the screen is built
    /// from the new levels. Commanders who are not yet summoned are found too.
    /// </summary>
    private CommanderData Open(string id, string? cheat = null)
    {
        Begin();
        if (cheat is not null)
            Cheat("CommanderCreateAll", cheat);
        var commander = Commanders.GetCommander(id, bIncludeUnsummoned: true)!;
        UISceneManager.Instance.OpenScene("CommanderScene", scene => ((UICommanderBaseScene)scene).SetCommanderData(commander));
        Arrive<UICommanderScene2>();
        return commander;
    }

    /// <summary>
    /// Picks a commander by tapping a row of the list. Single makes the test fail if no active row,
    /// or more than one, shows this commander.
    /// </summary>
    private void Pick(string id)
    {
        var rows = UISceneManager.Instance.CurrentUIScene!.FindAllBelow<UICommanderListItem>();
        Fingers.Tap(rows.Single(row => row.IsActive && row.CommanderData?.Id == id).Owner);
        // The scene stays the same and only its commander changes, so arriving is not enough: the
        // wait ends when the scene names the new one.
        Until(() => Arrive<UICommanderScene2>().Commander.Id == id);
    }

    [Fact]
    public void Every_commander_has_a_figure_sounds_and_a_node_for_each_ability()
    {
        Open("Sylva");
        foreach (var row in DataContext.Tables.CommanderBasic.DataList.Where(row => row.UseAble))
        {
            // Puts the commander straight on the stage instead of tapping through the list, so
            // that every usable row of the table is covered, whether or not the player has that
            // commander.
            Stage.SetCommander(row, isAwaken: false);
            Assert.NotNull(Stage.CommanderInstance);
            var lines = DataContext
                .Tables.UICommanderScene.GetDataNode(row.Id)!
                .AnimationInfoList.SelectMany(one => one.AnimationEventInfoList);
            // A clip that is missing fails here as well, since its length can't be read. Both ends
            // of the range count, so clips of exactly 2 and 5 seconds pass.
            Assert.All(lines, line => Assert.InRange(Audio.Find(line.SoundId)!.Seconds, 2, 5));
            Assert.All(
                [$"BGM_{row.CivilizationId}", $"AMB_{row.Id}", $"SFX_Commander_Spawn_{row.Id}"],
                id => Assert.NotNull(Audio.Find(id))
            );
        }
        Press("Abilities");
        var nodes = Arrive<UICommanderAbilityScene>().FindAllBelow<UICommanderAbilityItem>();
        // Nodes still at the default type are left out of the count, so the screen may hold spare
        // nodes, but as many must be filled as the table has abilities.
        Assert.Equal(DataContext.Tables.CommanderAbility.DataList.Length, nodes.Count(node => node.CurNodeType != default));
    }

    [Fact]
    public void Figure_balloon_and_music_follow_the_choice_and_the_music_lasts_through_other_screens()
    {
        Open("Seojin");
        // The balloon must be seen before another commander is picked. Otherwise its absence
        // afterwards would prove nothing.
        Until(() => IsWritten("Tea is served"));
        Pick("Kagemori");
        Assert.False(IsWritten("Tea is served"));
        Assert.Equal("FigureKagemori", Stage.CommanderInstance!.Owner.Name);
        Press("Figure");
        Until(() => IsWritten("Done."));
        Until(() => Seen("Speech") is null);

        // Keeps the objects themselves, because the checks below compare references: a figure
        // built again on the way back would fail even if it looked the same.
        var (music, figure) = (Audio.Music.Current?.Clip, Stage.CommanderInstance);
        Assert.Same(Audio.Find("BGM_Japan"), music);
        Press("Blessing");
        Assert.Equal("Kagemori", Arrive<UICommanderBlessingScene>().Commander.Id);
        Keys.Back.Raise();
        Assert.Equal("Kagemori", Arrive<UICommanderScene2>().Commander.Id);
        Assert.Same(figure, Stage.CommanderInstance);
        Assert.Same(music, Audio.Music.Current?.Clip);
        // The first Back led from the blessing to the commander, and this one leaves the commander
        // as well. The music must then change, which shows that it lasts only through the
        // commander's own screens.
        Keys.Back.Raise();
        Enter();
        Assert.NotSame(music, Audio.Music.Current?.Clip);
    }

    [Fact]
    public void Statues_summon_a_commander_and_Escape_closes_only_the_introduction()
    {
        var nefira = Open("Nefira");
        Press("Summon");
        Until(() => Introduction is not null);
        // Escape comes while the introduction is open. The scene is checked below, because the
        // same press must not also leave the commander scene.
        Keys.Back.Raise();
        Until(() => Seen("LevelUp") is not null);
        Assert.True(nefira.IsSummoned);
        // Ten statues are what remains after the summoning has been paid.
        Assert.Equal((10, "CommanderScene"), (Owned("Statue_Nefira"), SceneId));
        Assert.Null(Seen("Summon"));
        Press("Skills");
        Arrive<UICommanderSkillScene>();
    }

    [Fact]
    public void A_grade_is_paid_once_opens_its_skill_and_leads_back_to_its_commander()
    {
        var theron = Open("Theron", "10 1 1 1");
        var stars = Owned("Material_Star_Normal");
        Press("GradeUp");
        Arrive<UICommanderGradeScene>();
        Press("Upgrade");
        // Escape directly after the purchase must not keep the grade-up scene from opening. The
        // asserts below then show one payment of 5 stars and one step from grade 1 to 2.
        Keys.Back.Raise();
        Arrive<UICommanderGradeUpScene>();
        // The list of skills counts from 0, so index 1 is the second skill, which grade 2 opens at
        // level 1.
        Assert.Equal((2, 1, stars - 5), (theron.Grade, theron.SkillDataList[1].GetLevel(), Owned("Material_Star_Normal")));
        Runtime.Run(1, 0.1);
        Press("Confirm");
        Assert.Same(theron, Arrive<UICommanderScene2>().Commander);
    }

    /// <summary>
    /// Both rows follow the same path: `way` is the button that opens a screen, and `price` is the
    /// item that its upgrade costs.
    /// </summary>
    [Theory]
    [InlineData("GradeUp", "Material_Star_Normal")]
    [InlineData("Skills", "Statue_Theron")]
    public void A_refusal_leaves_the_screen_usable(string way, string price)
    {
        var theron = Open("Theron", "10 1 1 1");
        var power = theron.GetTotalGodPower();
        Press(way);
        // The item goes only after the screen has opened, and only in the realm. The client still
        // counts it and offers the upgrade, so the refusal comes from the realm's reply.
        TakeAway(price, quietly: true);
        Press("Upgrade");
        Runtime.Run(1, 0.1);
        UIManager.Instance.ClosePopupAll();
        Errors();
        Assert.Equal(power, theron.GetTotalGodPower());
        // A button that stayed locked after the refusal would show here, and Back then proves that
        // the screen can still be left.
        Assert.Equal(EUIButtonState.Normal, Seen("Upgrade")!.Find<UIORVEKButton>()!.State);
        Press("Back");
        Arrive<UICommanderScene2>();
    }

    [Fact]
    public void Skills_rise_to_the_last_level_and_then_one_awakens()
    {
        var theron = Open("Theron", "50 5 4 1");
        Cheat("ItemCreate", "Statue_Theron 200");
        Press("Skills");
        Press("Upgrade");
        Until(() => IsWritten("Power +"));
        // Starts at 1 because the first upgrade was pressed above, which makes four in all before
        // the awakening.
        for (var skill = 1; skill < 4; skill++)
            Press("Upgrade");
        Press("Awaken");
        Until(() => Seen("Mastered") is not null);
        Assert.True(theron.IsAwakening);
        Assert.True(Stage.AwakenObjects.Get(ERarityType.Normal)!.Active);
    }

    [Fact]
    public void A_blessing_is_bought_with_gold_up_to_its_last_level()
    {
        // The last number of the cheat is the blessing level: it starts at 3, the first upgrade
        // makes it 4 and the second 5, the highest.
        var sylva = Open("Sylva", "50 5 1 3");
        Press("Blessing");
        Press("Upgrade");
        Until(() => sylva.BlessingLevel == 4);
        Runtime.Run(0.5, 0.1);
        // The button stays disabled for a while after an upgrade, even though the level has
        // already risen. The second press has to wait until it is normal again.
        Assert.Equal(EUIButtonState.Disable, Seen("Upgrade")!.Find<UIORVEKButton>()!.State);
        Until(() => Seen("Upgrade")!.Find<UIORVEKButton>()!.State == EUIButtonState.Normal);
        Press("Upgrade");
        Until(() => Seen("Highest") is not null);
        Assert.Equal(5, sylva.BlessingLevel);
    }

    [Fact]
    public void Abilities_open_one_another_and_a_reset_returns_the_points()
    {
        var sylva = Open("Sylva", "14 2 1 1");
        // Asks the realm directly, without the screen, so that the reason for each refusal can be
        // read from the reply.
        EResultCS Learn(int ability) =>
            Ask<SC_COMMANDER_ABILITY_LEVELUP>(
                new CS_COMMANDER_ABILITY_LEVELUP { commanderTemplateId = sylva.TemplateId, abilityTemplateId = ability },
                reply => reply.result
            );
        Assert.Equal(EResultCS.FailedCommanderAbilityPrerequisiteNotLearned, Learn(12));
        Press("Abilities");
        Press("Node01");
        // Ability 11, behind Node01, has three levels. Learning them all opens Node02, and the
        // realm refuses a fourth.
        for (var level = 0; level < 3; level++)
            Press("Learn");
        Assert.Equal(UICommanderAbilityItem.NodeType.Openable, Seen("Node02")!.Find<UICommanderAbilityItem>()!.CurNodeType);
        Assert.Equal(EResultCS.FailedCommanderAbilityMaxLevel, Learn(11));
        // Three levels of ability 12 use up the three points that are left, so ability 13 fails
        // for want of points.
        Assert.All([12, 12, 12], ability => Assert.Equal(EResultCS.Success, Learn(ability)));
        Assert.Equal(EResultCS.FailedCommanderAbilityInsufficientPoint, Learn(13));

        Cheat("ItemCreate", "Material_AbilityReset 1");
        Press("Reset");
        Press("ResetWithItem");
        Until(() => UIManager.Instance.GetLastOpenedPopup() is null);
        // The 6 points are the 3 spent on ability 11 and the 3 on ability 12. The power they gave
        // is gone, and so is the reset item.
        Assert.Equal((6, 0, 0), (sylva.GetRemainAbilityPoint(), sylva.GodPowerByAbilities, Owned("Material_AbilityReset")));
        Assert.Equal(UICommanderAbilityItem.NodeType.Locked, Seen("Node02")!.Find<UICommanderAbilityItem>()!.CurNodeType);
    }

    [Fact]
    public void Without_the_item_a_reset_costs_gems_after_a_question()
    {
        var sylva = Open("Sylva", "14 2 1 1");
        // A function rather than a value, so that each call reads the current amount while `gems`
        // keeps the one from before the reset.
        long Gems() => StuffUtil.GetAmount(EStuffType.Currency, nameof(ECurrencyType.Gem));
        var (gems, price) = (Gems(), DataContext.Tables.StoreNormal.GetDataNode("Material_AbilityReset")!.CostNode.StuffAmount);
        Press("Abilities");
        Press("Node01");
        Press("Learn");
        Press("Reset");
        Press("ResetWithGems");
        Until(() => UIManager.Instance.GetLastOpenedPopup() is UIStuffUseNoticePopup);
        // Opening the question must not cost anything yet. Only button1 pays the price.
        Assert.Equal(gems, Gems());
        Press("button1");
        Until(() => UIManager.Instance.GetLastOpenedPopup() is null);
        Assert.Equal((sylva.GetAvailableAbilityPoint(), gems - price), (sylva.GetRemainAbilityPoint(), Gems()));
    }

    [Fact]
    public void A_shortcut_opens_the_commander_who_can_grow()
    {
        Begin();
        ShortcutManager.Instance.StartShortcut("GotoCommanderScene(LevelUp,Normal,20)");
        Assert.Equal("Theron", Arrive<UICommanderScene2>().Commander.Id);

        // All have reached the last level of their grade but one, who is the first in the list.
        Cheat("CommanderCreateAll", "10 1 1 1");
        // The level is lowered in the realm's data, and Changed passes it on, since the asserts
        // below look for the commander on the client's side.
        InRealm(player =>
        {
            var sylva = player.Part<global::Realm.Army>().Commanders[Commanders.GetCommander("Sylva")!.TemplateId];
            sylva.level = 9;
            Realm!.Feature<global::Realm.CommanderFeature>().Changed(player, sylva);
        });
        Assert.Equal("Sylva", Find(LevelUp)?.Id);
        // Sylva stands at level 9 of 10, so she can gain a level but not yet a grade. The search
        // for a grade therefore passes over her and finds Theron.
        Assert.Equal("Theron", Find(GradeUp)?.Id);

        static CommanderData? Find(CommanderShortcut.EShortcutCommanderSceneSelectType way) =>
            CommanderShortcut.Find(way, ERarityType.Normal, threshold: 100);
    }

    [Fact]
    public void Introductions_come_one_after_another_over_any_window_also_without_a_drawing()
    {
        Begin();
        // A window is opened first, so that the introductions have to appear over it and give it
        // back afterwards.
        UIManager.Instance.OpenPopupAsync("UIInventory");
        Runtime.Run(0.5, 0.1);
        UIPubScene.ShowNewCommanderSceneOnly("Devran").Forget();
        // Both introductions are requested at once. The task of the second is kept, because it
        // completes only after both have been seen and closed.
        var last = UIPubScene.ShowNewCommanderSceneOnly("Chief");
        Until(() => Introduction?.Commander?.Id == "Devran");
        Keys.Back.Raise();
        Until(() => Introduction?.Commander?.Id == "Chief");
        Assert.NotNull(Seen("standIn"));
        Runtime.Run(1, 0.1);
        Press("Welcome");
        Until(() => last.IsCompleted);
        // The window must be visible again, and the reason for which the scene was hidden must be
        // gone, or the player would be left with an empty screen.
        Assert.True(UIManager.Instance.GetLastOpenedPopup()!.Find<Canvas>()!.Enabled);
        Assert.False(UISceneManager.Instance.IsContainsHideSceneReason("NewCommander"));
    }
}
