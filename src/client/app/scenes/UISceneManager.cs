using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Shows exactly one full-screen interface at a time, behind all popups: the login, the main screen, the commanders' hall.
/// `UISceneManager.Instance.OpenScene("Pub")` changes to the pub.
/// </summary>
public sealed partial class UISceneManager : ComponentSingleton<UISceneManager>
{
    private const string FirstScene = "LoginScene";

    private readonly Subject<ORVEKScene> _uiSceneOpenedEvent = new();
    private ScenePatience _patience = new();
    private bool _isSceneChanging,
        _isCovered;

    public Dictionary<string, ORVEKScene> Scenes { get; } = [];

    /// <summary>The scene that was asked for last. Its interface may still be loading.</summary>
    public ORVEKScene? CurrentScene { get; private set; }

    public UIScene? CurrentUIScene => CurrentScene?.UIScene.OrNull();

    public bool IsSceneChanging => _isSceneChanging;

    /// <summary>Set while clouds hide the view, which lets loading take most of each frame.</summary>
    public bool IsCovered
    {
        set
        {
            _isCovered = value;
            Hurry();
        }
    }

    /// <summary>
    /// Ids of the scenes that show another land than the map, such as the adventure. Clouds cover the change to them and back.
    /// </summary>
    public HashSet<string> Afar { get; } = [];

    /// <summary>Raised when a scene's interface has been created, while the old one is still open.</summary>
    public Observable<ORVEKScene> UISceneOpenedEvent => _uiSceneOpenedEvent;

    /// <summary>Raised after each step of a change of scene.</summary>
    public Signal<UISceneChangeStep.EStep> OnChangeStep { get; } = new();

    /// <summary>
    /// Whether everything in view can be drawn without gaps. The land is only checked when no full-screen interface hides it.
    /// </summary>
    public static bool IsViewWhole => !Assets.ArePicturesMissing && (IsLandHidden || TerrainManager.Instance.IsLaid);

    private static bool IsLandHidden => CameraManager.Instance.CameraControlMode == CameraManager.ECameraControlMode.FullscreenUI;

    public bool IsCurrentSceneReady() => CurrentScene?.IsReady == true;

    public bool IsCurrentUISceneOfType<T>() => CurrentUIScene is T;

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var row in DataContext.Tables?.Scene?.DataList ?? [])
            Scenes.Add(row.Id, new ORVEKScene(row));
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        CurrentScene?.SceneBehaviour.OrNull()?.OnWillExit();
    }

    /// <summary>Opens the login.</summary>
    public Task Initialize() => OpenScene(FirstScene);

    /// <summary>
    /// Changes to a scene; the task ends when the change is complete. Does nothing when the scene is open already or another change runs:
    /// callers that cannot do without the scene first wait until `IsSceneChanging` is false.
    /// </summary>
    public Task OpenScene(string id, Action<UIBase>? beforeInitialize = null)
    {
        if (_isSceneChanging)
            return Task.CompletedTask;
        var open = Scenes.GetValueOrDefault(id) ?? throw new NullReferenceException("OpenScene SceneNode Null UIScene.xml id : " + id);
        if (open == CurrentScene && open.IsLoadedUIScene())
            return Task.CompletedTask;
        if (open.Node.Asset.Length == 0)
        {
            // A scene without a template has a popup of the same id.
            UIManager.Instance.OpenPopupAsync(id);
            return Task.CompletedTask;
        }

        var isFar = CurrentScene is { } here && (Afar.Contains(id) || Afar.Contains(here.Node.Id));
        return Change(open, beforeInitialize, isFar ? UIAdventureSceneChangeAnimation.Make(isClosed: false) : null);
    }

    /// <summary>Opens the main screen if a full-screen interface hides city and map.</summary>
    public async Task ShowLand()
    {
        await Wait.Until(() => !_isSceneChanging, GameStarter.CancellationTokenOnGameExit);
        if (IsLandHidden)
            await OpenScene(GameManager.MainScene);
    }

    /// <summary>
    /// Opens a scene behind clouds, after any other change that is under way; the task ends when the scene is open. With `areClosed` the
    /// clouds start closed, for a view that must not be seen any more. `behind` is called when they cover the screen.
    /// </summary>
    public async Task OpenBehindClouds([RowOf("Scene")] string id, bool areClosed = false, Action? behind = null)
    {
        var clouds = UIAdventureSceneChangeAnimation.Make(areClosed);
        await Wait.Until(() => !_isSceneChanging, GameStarter.CancellationTokenOnGameExit);
        await Change(Scenes[id], null, clouds, behind);
    }

    private Task Change(ORVEKScene open, Action<UIBase>? beforeInitialize, UIAdventureSceneChangeAnimation? clouds, Action? behind = null)
    {
        _isSceneChanging = true;
        if (clouds is null && CurrentScene is not null)
            KeepScene().Forget();
        var change = Run(open, beforeInitialize, clouds, behind);
        // Logs a failure, since most callers do not await the change.
        change.Forget();
        return change;
    }

    // Keeps the old scene's last frame on the screen and blocks touches: a second tap on the old scene would hit something in the new one,
    // which cannot be seen yet.
    private async Task KeepScene()
    {
        using var block = UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, "the last scene is still seen");
        await KeepPicture();
    }

    /// <summary>
    /// Keeps the last drawn frame on the screen until the new view can be drawn without gaps in two frames in a row, since lists are filled
    /// a frame later, or until `ScenePatience` is over. The old frame then fades. Each change of scene without clouds does this; other code
    /// that changes the whole screen may call it.
    /// </summary>
    public async Task KeepPicture()
    {
        _patience = new ScenePatience();
        // An earlier call still keeps the old frame on the screen. It now waits as long as the new `_patience` allows.
        if (Screen.KeepsPicture)
            return;
        Screen.KeepsPicture = true;
        Hurry();
        try
        {
            for (var ready = 0; ready < 2 && !_patience.IsOver; )
            {
                await Wait.NextFrame(GameStarter.CancellationTokenOnGameExit);
                ready = !_isSceneChanging && IsViewWhole ? ready + 1 : 0;
            }
        }
        finally
        {
            Screen.KeepsPicture = false;
            Hurry();
        }
    }

    // Lets loading take most of each frame while the player can only wait: at the login, and while the next scene is hidden.
    private void Hurry()
    {
        Assets.IsUnseen = _isCovered || Screen.KeepsPicture;
        Assets.IsHurried = Assets.IsUnseen || CurrentScene?.Node.Id == FirstScene;
    }

    public void CloseAtExit() => CurrentUIScene?.CloseAtExit();

    internal void OnSceneOpened(ORVEKScene scene)
    {
        RefreshNewScene();
        _uiSceneOpenedEvent.OnNext(scene);
    }

    private async Task Run(ORVEKScene open, Action<UIBase>? beforeInitialize, UIAdventureSceneChangeAnimation? clouds, Action? behind)
    {
        var (close, exit) = (CurrentScene, GameStarter.CancellationTokenOnGameExit);
        // Loads the scene's template while the clouds close.
        using var ahead = clouds is null ? null : Assets.Load<Template>(open.Node.Asset);
        try
        {
            if (clouds is not null)
                await clouds.Close(exit);
            _isCovered = clouds is not null;
            behind?.Invoke();
            CurrentScene = open;
            Hurry();
            await new UISceneChangeStep(open, close, beforeInitialize, OnChangeStep.Raise).Run(exit);
            if (clouds is not null)
                await clouds.AwaitView(exit);
        }
        catch (Exception)
        {
            if (CurrentUIScene is null)
                CurrentScene = close;
            if (CurrentScene is not null)
                CurrentScene.IsReady = CurrentScene.IsLoadedUIScene();
            throw;
        }
        finally
        {
            _isSceneChanging = _isCovered = false;
            Hurry();
            clouds?.Open(exit).Forget();
        }
    }
}
