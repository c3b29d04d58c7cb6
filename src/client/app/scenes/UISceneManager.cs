using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// Shows exactly one full-screen interface at a time, behind all popups: the login, the HUD, the commanders' hall.
/// `UISceneManager.Instance.OpenScene("Pub")` goes there.
/// </summary>
public sealed partial class UISceneManager : ComponentSingleton<UISceneManager>
{
    private const string FirstScene = "LoginScene";

    private readonly Subject<ORVEKScene> _uiSceneOpenedEvent = new();
    private ScenePatience _patience = new();
    private bool _isSceneChanging,
        _isCovered;

    public Dictionary<string, ORVEKScene> Scenes { get; } = [];

    /// <summary>The one that was asked for last; its interface may still be on its way.</summary>
    public ORVEKScene? CurrentScene { get; private set; }

    public UIScene? CurrentUIScene => CurrentScene?.UIScene.OrNull();

    public bool IsSceneChanging => _isSceneChanging;

    /// <summary>Set while clouds hide a view that has yet to come: all comes sooner.</summary>
    public bool IsCovered
    {
        set
        {
            _isCovered = value;
            Hurry();
        }
    }

    /// <summary>Scenes in a land of their own: clouds close over the way there and back.</summary>
    public HashSet<string> Afar { get; } = [];

    /// <summary>Each time that a scene's interface has been made, while the old one is still there.</summary>
    public Observable<ORVEKScene> UISceneOpenedEvent => _uiSceneOpenedEvent;

    /// <summary>Each step of a change, when it is done.</summary>
    public Signal<UISceneChangeStep.EStep> OnChangeStep { get; } = new();

    /// <summary>What is in view can be drawn without gaps. A screen of the interface hides the land, which may be another's by now.</summary>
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
    /// Ends with the change. Ends at once when the scene is open already, or when another change runs: who must get there waits for
    /// `IsSceneChanging` first.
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
            // It has no template yet; the popup of the same id says so.
            UIManager.Instance.OpenPopupAsync(id);
            return Task.CompletedTask;
        }

        var isFar = CurrentScene is { } here && (Afar.Contains(id) || Afar.Contains(here.Node.Id));
        return Change(open, beforeInitialize, isFar ? UIAdventureSceneChangeAnimation.Make(isClosed: false) : null);
    }

    /// <summary>Opens the main screen when another one hides city and map: for whoever leads the player there.</summary>
    public async Task ShowLand()
    {
        await Wait.Until(() => !_isSceneChanging, GameStarter.CancellationTokenOnGameExit);
        if (IsLandHidden)
            await OpenScene(GameManager.MainScene);
    }

    /// <summary>
    /// Opens a scene after any other change that is under way. Clouds close over the screen first, and are closed already for what must not be
    /// seen any more. `behind` is done as soon as nothing else is seen. Done when the scene is open.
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
        // Most callers do not wait for the end, and nobody else would hear of a failure.
        change.Forget();
        return change;
    }

    // A second tap on the old scene would fall on something of the new one that nobody sees yet.
    private async Task KeepScene()
    {
        using var block = UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, "the last scene is still seen");
        await KeepPicture();
    }

    /// <summary>
    /// What is seen now stays until the next can be drawn without gaps, twice, as lists are filled a frame later. Then it fades. Each change of
    /// scene does so; others that change all of the screen at once may.
    /// </summary>
    public async Task KeepPicture()
    {
        _patience = new ScenePatience();
        // One change may follow another before the first is seen.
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

    // While the player waits, all comes sooner: at the login, and while nothing is seen of the next scene.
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
        // Its template comes while the clouds close.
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
