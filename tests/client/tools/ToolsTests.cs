/*
 * Works the cheat menu, its popups and the log view in a started game, and checks what reaches the
 * server, the screen and the log. The constructor hooks the realm's requests and copies each
 * CS_CMD into _sent, from which the tests read what left the client. Command lines that begin with
 * # are carried out in the client by CheatCommandExecuter, while the others go to the server as a
 * CS_CMD. The hook is set after StartRealm, which provides the realm, and before Enter, so nothing
 * sent on entering is missed.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the developers' tools in the running game: the cheat menu, the command window and the log view.</summary>
public sealed class ToolsTests : BootTest
{
    private readonly List<CS_CMD> _sent = [];

    public ToolsTests()
    {
        StartGame();
        StartRealm();
        Realm!.Requests.Catch = (_, request) =>
        {
            if (request is CS_CMD command)
                _sent.Add(command);
            // False passes the request on to the realm's usual handling, so recording a command
            // does not stop it from working.
            return false;
        };
        Enter();
    }

    private TextField Field(string name) => Seen(name)!.Find<TextField>()!;

    /// <summary>
    /// Does not wait for the menu to appear, so that a test can also call it where nothing may
    /// open.
    /// </summary>
    private void OpenMenu()
    {
        Keys.Press(Key.Grave);
        Runtime.Step(3);
    }

    /// <summary>
    /// Looks for the text for a limited time and returns the outcome instead of failing, which
    /// leaves the assertion to the caller.
    /// </summary>
    private bool IsToasted(string text) => Runtime.RunUntil(() => IsWritten(text), 3);

    [Fact]
    public void The_first_button_fills_a_new_account_once_however_often_it_is_pressed()
    {
        OpenMenu();
        Press("원클릭 성장");
        // Taps another button while the commands of the first may still be going out. The exact
        // count below leaves no room for commands that this tap would add.
        Fingers.Tap(Seen("신전 건물 1레벨업")!);
        Until(() => _sent.Count > 0 && _sent[^1].cmd == "FogAllClear", 200);
        // The wait above ends as soon as FogAllClear is the latest command. This further time lets
        // stragglers arrive, so that a second run would show in the count.
        Runtime.Run(10);
        Assert.Equal(37, _sent.Count);
        // A second grant would be caught here as well: twice 111,111,111 is 222,222,222, far above
        // the upper bound.
        Assert.InRange(MyCharacterContextManager.Instance.GetResourceAmount(ECurrencyType.Gold), 111_111_111, 112_000_000);
        Assert.Equal(EAge.AGE5, MyCharacterContextManager.Instance.Age);
        Assert.Contains(ConstructionManager.Instance.Tiler!.GetVillageObjects<Building>(), one => one.IsGELevel(EBuildingType.Temple, 16));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Every_item_that_a_button_grants_and_every_command_that_the_popup_offers_is_there()
    {
        var items = CheatResource.Instance.Buttons.SelectMany(button => button.Commands).Where(one => one.cmd == "ItemCreate");
        // The first word of the argument is the item's id: "Material_GoldenKey 3" is looked up as
        // "Material_GoldenKey".
        Assert.DoesNotContain(items, one => Realm!.Tables.ItemNormal.GetDataNode(one.arg.Split(' ')[0]) is null);
        // Takes the names the realm knows away from those the buttons send. What remains is
        // unknown to the server, and a failure lists it. Lines with # are left out because the
        // client runs them itself.
        Assert.Empty(
            CheatResource
                .Instance.Buttons.SelectMany(button => button.Commands)
                .Select(one => one.cmd)
                .Where(static command => !command.StartsWith('#'))
                .Except(Realm!.Cheats.Names)
        );
        // A row is valid if the realm knows its id, or if the id without its first character names
        // a public method of CheatCommand with as many parameters as the row has. A missing method
        // gives null, which equals no length, so the row fails and its id is the message.
        // GetMethod throws if the name is overloaded.
        Assert.All(
            Realm!.Tables.CheatCommand.ItemList,
            row =>
                Assert.True(
                    Realm.Cheats.Names.Contains(row.Id)
                        || typeof(CheatCommand).GetMethod(row.Id[1..])?.GetParameters().Length == row.ParamList.Length,
                    row.Id
                )
        );
    }

    [Fact]
    public void The_schedule_popup_changes_between_the_servers_and_a_row_asks_for_its_reward()
    {
        var asked = 0;
        // Replaces the constructor's hook, so _sent records nothing in this test. The two reward
        // requests are answered here and reported as handled with true. Both raise the same
        // counter, so a final count of 1 means that one tap sent one request.
        Realm!.Requests.Catch = (player, request) =>
        {
            if (request is CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD)
                player.Send(new SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD());
            else if (request is CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD)
                player.Send(new SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD());
            else
                return false;
            asked++;
            return true;
        };
        OpenMenu();
        Press("Schedules");
        Until(() => Told == "UIScheduleTestPopup");
        var server = Seen("UIScheduleTestPopup")!.FindAllBelow<Label>().Single(label => label.Owner.Name == "server");
        // Before a season begins, the list has only the home server.
        Assert.Equal("0001", server.Text);
        // The first press leads to a server without entries, where "none" is shown, and the second
        // brings back a list with rows to tap.
        Press("ChangeServer");
        Assert.NotNull(Seen("none"));
        Press("ChangeServer");
        Runtime.Run(0.5, 1 / 60.0);
        var buttons = Seen("UIScheduleTestPopup")!.FindAllBelow<UIORVEKButton>();
        // Several rows can hold a button of this name, so the inactive ones are left out and the
        // greatest Y settles which is tapped.
        Fingers.Tap(buttons.Where(one => one.IsActive && one.Owner.Name == "ReceiveSchedule").MaxBy(one => one.Owner.Position.Y)!.Owner);
        Until(() => asked == 1);
        Assert.True(IsToasted("받았습니다."));
        Assert.Equal((1, ""), (asked, Errors()));
    }

    /// <summary>
    /// Two ways of shutting the tools are tried: a configuration whose servertype is Live, and the
    /// menu's own DoNotOpenCheat button. Both keys are pressed only afterwards, and neither the
    /// menu nor the state machine view may result.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nothing_opens_against_a_live_server_or_after_DoNotOpenCheat(bool isLive)
    {
        if (isLive)
            ClientData.ParseConfigJson("""{"serverip":"127.0.0.1","patchversion":"0","patchnumber":"0","servertype":"Live"}""");
        else
        {
            OpenMenu();
            Press("DoNotOpenCheat");
        }
        Keys.Press(Key.F3);
        OpenMenu();
        Assert.False(CheatManager.Instance.IsMenuOpen || StateMachineVisualizer.IsCreated);
    }

    /// <summary>
    /// Each line fails for a different reason: wrong case, a method that every .NET object has but
    /// that is no command, a missing argument, a number beyond the 2,147,483,647 of a 32-bit
    /// integer, a float that is not a number, and a key with nothing stored. The frame rate must
    /// stay as it was throughout.
    /// </summary>
    [Theory]
    [InlineData("#targetframe 90", "Not Find Cheat Command targetframe 90")]
    [InlineData("#ToString", "Not Find Cheat Command")]
    [InlineData("#TargetFrame", "Miss Match Parameter Count TargetFrame")]
    [InlineData("#TargetFrame 99999999999", "Miss Match Parameter Type")]
    [InlineData("#SoundVolume NaN", "Miss Match Parameter Type")]
    [InlineData("#LoadUniquePlayerPrefs nothing", "None")]
    public void A_local_line_that_does_not_fit_says_so(string line, string toast)
    {
        var rate = Screen.FrameRate;
        CheatCommandExecuter.ExecuteCommand(line);
        Assert.True(IsToasted(toast));
        Assert.Equal(rate, Screen.FrameRate);
    }

    [Fact]
    public void Local_lines_stage_a_fight_of_tutorial_troops()
    {
        var battles = ForcedTutorialBattleManager.Instance;
        var home = MyCharacterContextManager.Instance.MyCityData!.GetWorldPosition();
        // Cut to whole numbers because they are written into the command lines. The player's troop
        // starts at x and its foe at x + 10, so a march towards the foe shows as a growing X.
        var (x, y) = ((int)home.X, (int)home.Y - 20);
        CheatCommandExecuter.ExecuteCommand($"#SpawnTutorialNpcTroop 9101 {x + 10} {y} 900001");
        CheatCommandExecuter.ExecuteCommand($"#SpawnTutorialUserTroop 11 1000 {x} {y} 900002");
        var mine = battles.GetClientControlFieldObject(900002)!;
        CheatCommandExecuter.ExecuteCommand("#TutorialTroopMove 900002 900001 0 0");
        Until(() => mine.FieldObj.GetWorldPosition().X > x + 1);
        CheatCommandExecuter.ExecuteCommand("#TutorialBattle 900002 900001");
        Assert.True(battles.IsInBattle(mine));
        Runtime.Run(2);
        // Taking away the foe must end the fight for the troop that remains, so this is checked
        // before that troop is removed too.
        CheatCommandExecuter.ExecuteCommand("#DespawnTutorialTroop 900001");
        Assert.False(battles.IsInBattle(mine));
        CheatCommandExecuter.ExecuteCommand("#DespawnTutorialTroop 900002");
        Assert.Null(battles.GetClientControlFieldObject(900002));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_popup_writes_its_line_sends_it_and_remembers_everything_through_a_restart()
    {
        OpenMenu();
        Press("Commands");
        Field("CommandSearch").Text = "THE BAG";
        var parameters = Seen("parameters")!.FindAllBelow<TextField>();
        // Filled in from last to first, so the line must follow the places of the fields and not
        // the order of typing: "Material_GoldenKey 3".
        parameters[1].Text = "3";
        parameters[0].Text = "Material_GoldenKey";
        Press("SendCommand");
        Assert.Equal(("ItemCreate", "Material_GoldenKey 3"), (_sent[0].cmd, _sent[0].arg));
        Assert.True(IsToasted("done"));
        Press("CommandMode");
        // The stray commas and the # at the end must not matter: the line still sets the frame
        // rate to 90. The count of sent commands stays at 1, since the client runs this one
        // itself.
        Field("CommandLine").Text = "TargetFrame,,90#";
        Press("SendCommand");
        Assert.Equal((90, 1), (Screen.FrameRate, _sent.Count));
        // The command reports its result where Errors reads, so this one line is expected here and
        // not an empty text.
        Assert.Equal("TargetFrameRate : 90", Errors());

        Press("back");
        Press("Restart");
        // Waits until the old scene has been left, so that Enter works on the restarted game.
        Until(() => SceneId != "DefaultScene");
        Enter();
        OpenMenu();
        Press("Commands");
        Assert.Equal(("THE BAG", "TargetFrame,,90#"), (Field("CommandSearch").Text, Field("CommandLine").Text));
    }

    [Fact]
    public void The_log_view_keeps_the_last_200_messages_of_a_burst_and_shows_no_markup_or_secret()
    {
        OpenMenu();
        Press("Log");
        Press("Reconnect");
        Until(() => SceneId != "DefaultScene");
        Enter();
        // Read after a reconnect, so that the lines written while connecting are searched for the
        // token as well.
        var heard = string.Concat(ExceptionLogHandler.Current.Messages.Select(one => one.Line.Text));
        Assert.DoesNotContain(NetworkManager.ConnectionInfo.BPToken, heard);

        for (var i = 1; i <= 500; i++)
            Log.Info($"<size=99>{i}");
        CheatManager.Instance.UseLog(true);
        // Traffic would add lines of its own. Without it the view holds messages 301 to 500, and
        // the last row is known.
        NetworkRun.Current.LogsTraffic = false;
        Runtime.Run(0.3);
        var rows = Seen("LogScrollView")!.Find<LogContentController>()!.Rows;
        Assert.Equal((200, Markup.Literal("<size=99>500")), (rows.Count, rows[^1].Description));
    }

    /// <summary>
    /// The operation's own block must still stand after 7 seconds and be gone after 11. The block
    /// named "other" is held until the test ends, so it must outlast it.
    /// </summary>
    [Fact]
    public void The_input_lock_gives_back_only_its_own_blocks()
    {
        using var other = UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, "other");
        CheatOperations.Run(CheatOperations.EOperation.UIInputLock5Sec);
        Runtime.Run(7);
        Assert.Equal(2, UIManager.Instance.InputBlockReasons.Count());
        Runtime.Run(4);
        Assert.Equal(["other"], UIManager.Instance.InputBlockReasons);
    }
}
