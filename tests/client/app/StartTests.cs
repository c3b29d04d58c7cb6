using System.Numerics;
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the game's start, its restarts and reconnects, and starts without a server or with damaged files.</summary>
public class StartTests : BootTest
{
    // The paths of all objects that exist now, with their components. Leaves out the start-up scene, which is gone after a reconnect.
    private string Living()
    {
        var names = new List<string>();
        foreach (var scene in Runtime.Scenes.All.Append(Runtime.Scenes.Persistent).Where(scene => scene.Name != "GameStartup"))
        foreach (var root in scene.Roots)
            Collect(root, scene.Name);
        names.Sort(StringComparer.Ordinal);
        return string.Join('\n', names);

        void Collect(SceneObject one, string above)
        {
            // These differ from run to run, since neighbours' troops march by: the troops with their tags, parked views and drawn paths.
            // How much land is drawn depends on how long the title took.
            if (one.IsParked || one.Name is "SpatialUIObject" or "floatings" or "Pool" or "territory" || one.Find<Troop>() is not null)
                return;
            // The troops' dust differs, too. Woods and meadows appear little by little, and make room for troops.
            if (one.Name is "MapEffect" or "marks" or "Decos" or "plants" or "parted" or "stumps")
                return;
            // This manager exists only if a troop has needed it.
            var components = one.Components.Where(component => component is not SkillManager);
            var path = $"{above}/{one.Name}";
            names.Add($"{path} {string.Join(' ', components.Select(component => component.GetType().Name).Order())}");
            foreach (var child in one.Children)
                Collect(child, path);
        }
    }

    // Restarts or reconnects the game while a panel is open on the map. The panel must not get a frame in which there are no managers.
    private void Flush(FlushGameStateParam param)
    {
        UIEmptyFieldLayerPopup.Open(new Vector2(4000)).Forget();
        Until(() => UIManager.Instance.HasOpened<UIEmptyFieldLayerPopup>());
        GameStarter.FlushGameState(param).Forget();
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        Assert.Equal(param, GameStarter.FlushGameStateParam);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_reconnect_a_restart_and_the_end_leave_nothing_behind()
    {
        StartGame();
        StartRealm();
        Enter();
        Assert.Equal("", Errors());
        // The settings are filled from tables, so they must be loaded after them.
        Assert.NotNull(UIDefaultConfig.Instance.GetButtonSprite("Red"));
        var living = Living();
        var (data, ended) = (DataManager.Instance, GameStarter.CancellationTokenOnGameExit);

        Flush(FlushGameStateParam.Reconnect());
        Assert.True(ended.IsCancellationRequested);
        Assert.Same(data, DataManager.Instance);
        Assert.Equal(living, Living());

        Flush(FlushGameStateParam.Restart());
        Assert.NotSame(data, DataManager.Instance);
        Assert.Equal(living, Living());

        List<SingletonProperties>? left = null;
        var teardown = Runtime.Teardown!;
        Runtime.Teardown = async () =>
        {
            await teardown();
            left = SingletonProperties.GetAllSingletons();
        };
        Runtime.Dispose();
        Assert.Empty(left!);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_newcomer_comes_through_the_choice_and_the_prologue_to_a_first_city()
    {
        StartGame();
        StartRealm(newcomersChoose: true);
        Press("Japan");
        Press("choose");
        Until(() => SceneId == "PrologueScene");
        Runtime.Run(11, 0.1);
        Assert.Empty(Realm!.Players);
        Assert.Equal(DataCenter.StringTable.GetTutorialString("Prologue_3"), Seen("subtitle")!.Find<Label>()!.Text);
        Enter();
        Assert.Single(Realm!.Players);
        Assert.Equal(NetworkMessage.ECivilizationType.Japan, MyCharacterContextManager.Instance.CurrentCivilizationType);
        Assert.True(CommanderManager.Instance.IsExistCommander("Kagemori"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Restarts_pile_nothing_up()
    {
        StartGame();
        StartRealm();
        Enter();
        for (var i = 0; i < 2; i++)
            Flush(FlushGameStateParam.Restart());
        var memory = GC.GetTotalMemory(forceFullCollection: true);
        for (var i = 0; i < 5; i++)
            Flush(FlushGameStateParam.Restart());
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true), 0, memory * 1.05);
    }

    [Fact]
    public void A_reconnect_that_finds_no_server_begins_anew_when_there_is_one()
    {
        StartGame();
        StartRealm();
        Enter();
        ClientData.ConfigBase = "http://127.0.0.1:1";
        GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        Until(() => Told == "UINetwokReconnectPopup");
        Assert.Equal(EFlushMode.Restart, GameStarter.FlushGameStateParam.FlushMode);
        ClientData.ConfigBase = $"http://127.0.0.1:{Realm!.ConfigPort}";
        Enter();
        Assert.Contains("No server configuration", Errors());
    }

    /// <summary>The game looks for a server by itself. With the button, the player can make it look at once.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_a_server_the_game_begins_when_there_is_one(bool presses)
    {
        StartGame();
        Until(() => Told == "UINetwokReconnectPopup");
        if (presses)
        {
            Press("button1");
            Until(() => Told == "UINetwokReconnectPopup");
        }
        StartRealm();
        NetworkRun.Current.ConnectionInfo.GatewayPort = 1;

        Until(() => Told == "UISocketErrorPopup");
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)Realm!.GatewayPort;
        if (presses)
            Press("button1");
        Enter();
        Assert.Equal("", Told);
        Assert.Contains("No server configuration", Errors());
    }

    [Fact]
    public void A_configuration_that_nobody_took_over_is_no_fault_of_the_next_game()
    {
        // The garbage collector may keep the last one, so there are several.
        for (var i = 0; i < 3; i++)
        {
            StartGame();
            ClientData.ExpectServerConfig();
            Runtime.Step(5);
        }
        StartGame();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Assert.DoesNotContain("nobody awaited", Errors());
    }

    [Fact]
    public void A_closed_server_says_so_and_lets_the_player_in_later()
    {
        StartGame();
        StartRealm();
        Realm!.Refusal = EResultCS.FailedServerNotOpen;
        Until(() => Told == "UIServerClosePopup");
        Realm.Refusal = EResultCS.Success;
        Press("button1");
        Enter();
    }

    [Fact]
    public void A_maintenance_is_told_before_it_closes_the_game()
    {
        StartGame();
        StartRealm();
        Enter();
        Realm!.Feature<MaintenanceFeature>().Announce(TimeSpan.FromSeconds(45));
        Until(() => GameStarter.ExtraContextData.LastOpenedToastId == "InspectionNotice_Soon");
        Until(() => Told == "UIServerClosePopup", 90);
        Realm.Refusal = EResultCS.Success;
        // The game has logged in again by itself.
        Enter();
    }

    /// <summary>The game shows the reason. When that message has gone, there is a button to try again.</summary>
    [Theory]
    [InlineData(EResultCS.FailedAuthenticate)]
    [InlineData(EResultCS.FailedAccountPunishment)]
    public void A_refused_login_can_be_tried_again(EResultCS refusal)
    {
        StartGame();
        StartRealm();
        Realm!.Refusal = refusal;
        Until(() => GameStarter.ExtraContextData.LastOpenedToastId == $"ServerError_{refusal}");
        Runtime.Run(5, 1 / 60.0);
        Realm.Refusal = EResultCS.Success;
        Press("connect");
        Enter();
    }

    /// <summary>The game shows a notice, and then begins with the usual options.</summary>
    [Theory]
    [InlineData("Preferences_Damaged")]
    [InlineData("Preferences_NotSaved")]
    [InlineData("Preferences_NotRead")]
    public void Nothing_that_cannot_be_saved_or_read_keeps_the_player_out(string notice)
    {
        var data = Directory.CreateDirectory(Path.Combine(Folder, "data")).FullName;
        var file = Path.Combine(data, "Global_Prefs");
        if (notice == "Preferences_Damaged")
            File.WriteAllText(file, "not a map");
        // A folder of that name keeps the game from writing the new file.
        else if (notice == "Preferences_NotSaved")
            Directory.CreateDirectory(file + ".new");
        else
            data = "/dev/null/data";
        StartGame(data: data);
        StartRealm();
        Until(() => Told == notice);
        Enter();
        Assert.Equal(2, Options.GraphicFrame);
        Assert.Contains("Global_Prefs", Errors());
    }

    [Fact]
    public void A_full_disk_with_room_again_is_none_for_the_player()
    {
        var data = Path.Combine(Folder, "data");
        var obstacle = Directory.CreateDirectory(Path.Combine(data, "Global_Prefs.new"));
        StartGame(data: data);
        StartRealm();
        Until(() => Errors().Contains("Global_Prefs"));
        obstacle.Delete();
        Enter();
        Assert.Equal("", Told);
        Assert.True(File.Exists(Path.Combine(data, "Global_Prefs")));
    }

    [Fact]
    public void A_missing_blob_stops_the_start_with_a_sentence_until_it_is_there()
    {
        var content = Path.Combine(Folder, "content");
        Directory.CreateDirectory(Path.Combine(content, "data"));
        foreach (var part in Directory.GetFileSystemEntries(Game.ContentFolder).Where(part => Path.GetFileName(part) != "data"))
            File.CreateSymbolicLink(Path.Combine(content, Path.GetFileName(part)), part);
        foreach (var blob in (string[])["BuiltIn", "String"])
            Copy(blob);
        StartGame(content);
        StartRealm();
        Until(() => GameStarter.ThrewException.CurrentValue is not null);
        Assert.IsType<GameStartStep_DataSheet>(GameStarter.CurrentStep.CurrentValue);
        Assert.Equal(GameStarter.EGameState.Loading, GameStarter.GameState);
        Assert.Contains("DataCenterCooked", Errors());
        Copy("Cooked");
        Press("again");
        Enter();

        void Copy(string blob) =>
            File.Copy(
                Path.Combine(Game.ContentFolder, "data", $"DataCenter{blob}.bytes"),
                Path.Combine(content, "data", $"DataCenter{blob}.bytes")
            );
    }

    [Fact]
    public void The_language_changes_with_a_restart_and_stays()
    {
        StartGame();
        StartRealm();
        Enter();
        LanguageManager.Instance.SetLanguage("ko");
        Flush(FlushGameStateParam.Restart());
        Assert.Equal("확인", DataCenter.StringTable.GetUIString("Button_OK"));

        StartGame();
        Enter();
        Assert.Equal("확인", DataCenter.StringTable.GetUIString("Button_OK"));
    }
}
