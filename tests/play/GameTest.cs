using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;
using Verdanth.Tests;

namespace Tests.Play;

/// <summary>The whole game as it starts for a new player, beside a realm in the same process and on the same clock.</summary>
public abstract class GameTest : PlayTest
{
    private readonly TrafficMeter _meter = new();
    private readonly RealmFaults _realmFaults = new();
    private readonly List<string> _errors = [];
    private readonly RealmHost _realm;

    /// <summary>With `grown` the player begins with the grown city.</summary>
    protected GameTest(bool grown = false, bool hasTutorial = false)
        : base(width: (int)Tour.FirstSize.X, height: (int)Tour.FirstSize.Y)
    {
        if (Tour.Language is { } language && !ChoosesItsLanguage)
            LanguageManager.Instance.SetLanguage(language);
        if (Tour.IsOn)
            Runtime.At(FrameStep.Poll, Tour.Watch);
        Runtime.At(FrameStep.Poll, _meter.WaitForQuiet);
        _realm = new RealmHost(
            new RealmOptions
            {
                Grown = grown,
                HomeReach = 120,
                HasTutorial = hasTutorial,
                ConfigPort = 0,
                Clock = GameClock.Provider,
                Meter = _meter,
                Log = _ => { },
                Failed = _realmFaults.Add,
                DataFolder = Path.Combine(Game.ContentFolder, "data"),
            }
        );
        NetworkRun.Current.Meter = _meter;
        GameServers.Use(_realm);
        Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Warning)
                Console.WriteLine(line.Text);
            if (line.Level >= LogLevel.Error)
                _errors.Add(line.Text);
        });
    }

    /// <summary>The screen that is shown; null while it changes.</summary>
    protected static UIScene? Scene =>
        UISceneManager.IsCreated && UISceneManager.Instance is { IsSceneChanging: false } scenes ? scenes.CurrentUIScene : null;

    /// <summary>The main screen is there with its buttons, which come at the end of the way in.</summary>
    protected static bool IsInGame() =>
        UISceneManager.IsCreated
        && UISceneManager.Instance is { CurrentScene: { IsReady: true, Node.Id: "DefaultScene" } } scenes
        && !scenes.IsContainsHideSceneReason("EnterGame");

    /// <summary>Waits for the main screen in that language, which may take a restart.</summary>
    protected void AwaitMainScreen(string language)
    {
        Until(() => Scene is UIHUD, 60);
        if (language == LanguageManager.Instance.GetISOLanguage())
            return;
        LanguageManager.Instance.SetLanguage(language);
        LanguageManager.Instance.SaveLanguageSetting();
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => Scene is not UIHUD);
        Until(() => Scene is UIHUD, 60);
    }

    /// <summary>It begins in English, in whatever language a tour is.</summary>
    protected virtual bool ChoosesItsLanguage => false;

    /// <summary>Runs one of the realm's cheat commands for the player.</summary>
    protected void Cheat(string command, string arguments = "")
    {
        _realm.Post(() => _realm.Cheats.Run(_realm.Players.First(), command, arguments));
        Runtime.Step(5);
        _realmFaults.ThrowIfAny();
    }

    /// <summary>Closes all windows, goes to a building of the player's city and presses one of its buttons.</summary>
    protected void Open(EBuildingType type, string button)
    {
        Runtime.Run(0.5, 0.1);
        UIManager.Instance.CloseAll();
        var building = VillageManager.Instance.GetMyBuilding(type)!;
        CameraManager.Instance.FocusTo(building).Forget();
        Runtime.Run(1, 0.1);
        Tap(building);
        Runtime.Run(0.7, 0.1);
        // A building may have the name of its button.
        var pressed =
            Find("Infomation").Parent!.Children.SingleOrDefault(one => one.Active && one.Name == button)
            ?? throw Failure($"{type} has no button '{button}'. Is its feature listed in GameFeatures?");
        Tap(PlaceOf(pressed));
    }

    protected void Tap(Building building) =>
        Tap(
            CameraManager.Instance.FieldToScreenPoint(
                building.Owner.Position + new Vector3(0, GridPosition.HeightCriterion * building.Size, 0)
            )
        );

    /// <summary>Looks at the same in a very wide and in a square window.</summary>
    protected void InOtherShapes(Action look)
    {
        foreach (var shape in (Vector2[])[new(1280, 420), new(700, 700), Screen.Size])
        {
            Screen.Resize((int)shape.X, (int)shape.Y);
            Until(() => Screen.Size == shape);
            Runtime.Step(4);
            look();
        }
    }

    protected void AssertFillsScreen(string name)
    {
        var area = Find(name).Rect!.OnScreen.Grown(1);
        Xunit.Assert.True(area.Contains(Vector2.Zero) && area.Contains(Screen.Size), $"The {name} takes {area} of {Screen.Size}");
    }

    protected override void BeforeTouch()
    {
        if (Tour.IsOn)
            Tour.Pass(Runtime);
    }

    protected override void OnPicture(string name)
    {
        if (Tour.IsOn)
            Tour.LookAt(Runtime, name);
    }

    public override void Dispose()
    {
        base.Dispose();
        _realm.Dispose();
        _realm.Requests.ThrowIfAnyLackedRules();
        _realmFaults.ThrowIfAny();
        Xunit.Assert.Empty(_errors);
    }
}
