/*
 * Exercises the shell of a game that has already entered its city, which the constructor sees to
 * before each test. The scene tests register extra scenes through AddScene, ask UISceneManager to
 * open them and run frames until the change is done. Others feed maintenance messages, language
 * codes and configuration texts directly to the classes that handle them and read the resulting
 * state.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using R3;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests how the running game changes scenes and languages, announces maintenance and reads the server's configuration.</summary>
public class ShellTests : BootTest
{
    public ShellTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    private static UISceneManager Scenes => UISceneManager.Instance;

    // Adds a scene for the test, which is hidden by switching it off.
    private void AddScene(string id, string template)
    {
        // Writes a table with a single row and reads it back through the game's own loader, so the
        // scene is built as a regular one is. A template name that does not exist, such as
        // Missing, fails only when the scene is opened.
        File.WriteAllText(
            Path.Combine(Folder, "UIScene.xml"),
            $"<Scene><Data id='{id}' asset='{template}' useFloatings='false' isSceneHide='true' isFullScreen='true' sceneSoundId='' showCRMPackagePopup='false' showEarlyWarningEffect='false'/></Scene>"
        );
        var tables = new DataTables();
        tables.GetLoaders().Single(loader => loader.Table == "Scene").Load(Folder);
        Scenes.Scenes[id] = new ORVEKScene(tables.Scene.DataList[0]);
    }

    [Fact]
    public void The_new_scene_is_there_before_the_old_one_goes()
    {
        var steps = new List<string>();
        var old = Scenes.CurrentScene!;
        var city = ConstructionManager.Instance.Tiler!;
        // Something must be selected beforehand, or the check that the change deselects it would
        // prove nothing.
        Assert.True(city.OnSelect(city.GetVillageObjects<Building>().First()!, true));
        AddScene("Other", "DefaultScene");
        Scenes.UISceneOpenedEvent.Subscribe(scene =>
            steps.Add($"{scene.Node.Id} beside {(old.IsLoadedUIScene() ? "the old one" : "nothing")}")
        );
        Scenes.OnChangeStep.Listen(step => steps.Add(step.ToString()));
        var change = Scenes.OpenScene("Other");
        Assert.False(Scenes.IsCurrentSceneReady());
        // A request made during a change is dropped: it returns a completed task at once, while
        // the first change goes on and ends in Other.
        Assert.True(Scenes.OpenScene("DefaultScene").IsCompleted);
        Assert.False(change.IsCompleted);
        Until(Scenes.IsCurrentSceneReady);
        // The new scene reports itself open while the old one is still loaded, and ClosedUIScene
        // comes only after popups and selection are cleared. Input stays blocked from before the
        // opening until after the closing.
        Assert.Equal(
            "Start BlockedInput Other beside the old one OpenedUIScene CameraChange CloseConstruct ClosePopup DeselectAll SetFloatingsEnable ClosedUIScene ReleasedInput Completed",
            string.Join(' ', steps)
        );
        Assert.False(old.IsLoadedUIScene());
        Assert.Null(city.SelectedVillageObject);
        // An unknown id throws from the call itself, whereas a scene with a missing template fails
        // through the returned task.
        Assert.Throws<NullReferenceException>(() =>
        {
            Scenes.OpenScene("Nowhere");
        });
    }

    [Fact]
    public void A_scene_that_cannot_be_made_leaves_the_old_one_open()
    {
        AddScene("Broken", "Missing");
        var change = Scenes.OpenScene("Broken");
        Until(() => change.IsCompleted);
        Assert.True(change.IsFaulted);
        Assert.Contains("'Missing'", Errors());
        Assert.Equal("DefaultScene", SceneId);
        // The failed change must also end the changing state, because a request during a change is
        // dropped and LoginScene could then never open.
        Assert.False(Scenes.IsSceneChanging);
        Scenes.OpenScene("LoginScene");
        Until(() => SceneId == "LoginScene");
    }

    [Fact]
    public void A_reason_to_hide_the_scene_is_given_back_whatever_opens_meanwhile()
    {
        AddScene("Other", "DefaultScene");
        // Reasons are counted by name and outlast a change of scene. Two hides less one show leave
        // 1, so Other stays hidden, and the second show brings the count to 0 and makes it
        // visible. Giving back a reason that was never set must not count.
        Scenes.HideCurrentUIScene("LayerPopup");
        Scenes.HideCurrentUIScene("LayerPopup");
        Scenes.OpenScene("Other");
        Scenes.ShowCurrentUIScene("LayerPopup");
        Scenes.ShowCurrentUIScene("never hidden");
        Until(Scenes.IsCurrentSceneReady);
        Runtime.Step(2);
        Assert.False(Scenes.CurrentUIScene!.Owner.Active);
        Scenes.ShowCurrentUIScene("LayerPopup");
        Runtime.Step(2);
        Assert.True(Scenes.CurrentUIScene!.Owner.Active);
    }

    /// <summary>The game counts down to the earliest maintenance that is still to come, and shows each notice once.</summary>
    [Fact]
    public void A_maintenance_is_counted_down_to()
    {
        var told = new List<int>();
        var start = TimeUtil.Now;
        GameStarter.On_SC_MAINTENANCE(new SC_MAINTENANCE { maintenances = [start.AddMinutes(40)] });
        // The earliest date still to come is 620 seconds away. The one 5 seconds in the past must
        // be ignored, and the later ones must not cause notices within the loop.
        GameStarter.On_SC_MAINTENANCE(
            new SC_MAINTENANCE { maintenances = [start.AddHours(3), start.AddSeconds(620), start.AddSeconds(-5)] }
        );
        for (var second = 1; second < 700; second++)
        {
            // Cleared before each second, so a toast is counted only in the second in which it
            // opens.
            GameStarter.ExtraContextData.LastOpenedToastId = "";
            Runtime.Run(1);
            if (GameStarter.ExtraContextData.LastOpenedToastId.StartsWith("InspectionNotice"))
                told.Add(second);
        }
        // Rounding to tens allows for a few seconds of delay. With the start at 620, the notices
        // come when about 600, 300, 60, 40 and 20 seconds are left, and none follows up to second
        // 699.
        Assert.Equal([20, 320, 560, 580, 600], told.Select(second => (int)Math.Round(second / 10.0) * 10));
    }

    [Fact]
    public void The_platforms_language_is_the_players_until_one_is_chosen()
    {
        var languages = LanguageManager.Instance;
        // A locale without a language of its own gives English, and a region such as GB is left
        // out.
        Assert.Equal(
            ("ko", "en", "en"),
            (languages.GetISOLanguage(EBPLocaleType.KO_KR), languages.GetISOLanguage(EBPLocaleType.ETC), languages.GetISOLanguage("en-GB"))
        );
        Assert.Equal(("zht", "pt_br"), (languages.GetBPCode("zh-Hant"), languages.GetBPCode("pt-BR")));
        // A language that is not offered would leave every text empty, so English takes its place.
        languages.IsoLanguage = "de";
        Assert.Equal(("en", "en"), (languages.GetISOLanguage(), DataManager.ForLoadCachedISOLanguage));
        Assert.Equal(ELanguageType.en, languages.Node!.Id);
        // The code is matched regardless of case.
        languages.IsoLanguage = "KO";
        Assert.Equal((ELanguageType.ko, EBPLocaleType.KO_KR), (languages.Node.Id, languages.GetBPLocale()));
        languages.IsoLanguage = "none";
        Assert.Equal(ELanguageType.en, languages.GetELanguageType());
    }

    /// <summary>
    /// An empty object, a bare null and an unknown server type end in the defaults, and an unknown
    /// key such as more is ignored.
    /// </summary>
    [Theory]
    [InlineData("{}", "127.0.0.1", "0", ClientData.EServerType.Test)]
    [InlineData("null", "127.0.0.1", "0", ClientData.EServerType.Test)]
    [InlineData(
        """{"serverip":"10.0.0.1","patchversion":"7","servertype":"review","more":"x"}""",
        "10.0.0.1",
        "7",
        ClientData.EServerType.Review
    )]
    [InlineData("""{"servertype":"nonsense"}""", "127.0.0.1", "0", ClientData.EServerType.Test)]
    public void The_server_configuration_says_what_it_says(string json, string ip, string version, ClientData.EServerType type)
    {
        ClientData.ParseConfigJson(json);
        Assert.Equal((ip, version, type), (ClientData.GateWayServerIp, ClientData.BundleVersion, ClientData.ServerType));
    }

    [Fact]
    public void The_token_goes_nowhere_that_an_unprotected_answer_says()
    {
        ClientData.ConfigBase = "http://example.org";
        // Plain http to an outside host makes the task give false and leaves an error that names
        // https, although the saved game tests use http on the local machine.
        var answer = ClientData.DownloadServerConfig();
        Runtime.Step(2);
        Assert.False(answer.Result);
        Assert.Contains("https", Errors());
    }
}
