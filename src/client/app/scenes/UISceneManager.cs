using DataCenter;
using Engine;
using R3;
using Change = (Verdanth.UISceneChangeStep.EStep Step, Verdanth.ORVEKScene Open, Verdanth.ORVEKScene? Close);

namespace Verdanth;

/// <summary>
/// Shows exactly one full-screen interface at a time, behind all popups: the login, the HUD, the commanders' hall.
/// `UISceneManager.Instance.OpenScene("Pub")` goes there.
/// </summary>
public sealed partial class UISceneManager : ComponentSingleton<UISceneManager>
{
    private const string FirstScene = "LoginScene";

    // Longer than this the player is not left with the last picture of the scene before.
    private const double LongestStill = 2.5;

    private readonly Subject<ORVEKScene> _uiSceneOpenedEvent = new();
    private double _stillUntil;
    private bool _isSceneChanging;

    public Dictionary<string, ORVEKScene> Scenes { get; } = [];

    /// <summary>The one that was asked for last; its interface may still be on its way.</summary>
    public ORVEKScene? CurrentScene { get; private set; }

    public UIScene? CurrentUIScene => CurrentScene?.UIScene.OrNull();

    public bool IsSceneChanging => _isSceneChanging;

    /// <summary>Each time that a scene's interface has been made, while the old one is still there.</summary>
    public Observable<ORVEKScene> UISceneOpenedEvent => _uiSceneOpenedEvent;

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

    /// <summary>Opens the login; true when it is there.</summary>
    public Observable<bool> Initialize() =>
        Observable.FromAsync(async _ =>
        {
            await OpenScene(FirstScene).LastOrDefaultAsync();
            return true;
        });

    /// <summary>
    /// Tells each step of the change, and then its end. Ends at once when the scene is open already, or when another change runs: who must
    /// get there waits for `IsSceneChanging` first.
    /// </summary>
    public Observable<Change> OpenScene(string id, Action<UIBase>? beforeInitialize = null)
    {
        if (_isSceneChanging)
            return Observable.Empty<Change>();
        var open = Scenes.GetValueOrDefault(id) ?? throw new NullReferenceException("OpenScene SceneNode Null UIScene.xml id : " + id);
        if (open == CurrentScene && open.IsLoadedUIScene())
            return Observable.Empty<Change>();
        if (open.Node.Asset.Length == 0)
        {
            // It has no template yet; the popup of the same id says so.
            UIManager.Instance.OpenPopupAsync(id);
            return Observable.Empty<Change>();
        }

        var close = CurrentScene;
        var steps = new ReplaySubject<Change>();
        _isSceneChanging = true;
        CurrentScene = open;
        var change = new UISceneChangeStep(open, close, beforeInitialize, step => steps.OnNext((step, open, close)));
        Run(change, steps, close).Forget();
        if (close is not null && close.Node.Id != FirstScene)
            KeepPicture().Forget();
        return steps;
    }

    // Nothing is seen of the new scene until it can be drawn whole, twice: lists are filled a frame later.
    private async Task KeepPicture()
    {
        _stillUntil = GameClock.RealTime + LongestStill;
        // One change may follow another before the first is seen.
        if (Screen.KeepsPicture)
            return;
        Screen.KeepsPicture = true;
        try
        {
            for (var whole = 0; whole < 2 && GameClock.RealTime < _stillUntil; )
            {
                await Wait.NextFrame(GameStarter.CancellationTokenOnGameExit);
                whole = _isSceneChanging || Assets.ArePicturesMissing ? 0 : whole + 1;
            }
        }
        finally
        {
            Screen.KeepsPicture = false;
        }
    }

    public void CloseAtExit() => CurrentUIScene?.CloseAtExit();

    internal void OnSceneOpened(ORVEKScene scene)
    {
        RefreshNewScene();
        _uiSceneOpenedEvent.OnNext(scene);
    }

    private async Task Run(UISceneChangeStep change, ReplaySubject<Change> steps, ORVEKScene? before)
    {
        var failure = Result.Success;
        try
        {
            await change.Run(GameStarter.CancellationTokenOnGameExit);
        }
        catch (Exception e)
        {
            if (e is not OperationCanceledException)
                Log.Exception(e, nameof(UISceneManager));
            if (CurrentUIScene is null)
                CurrentScene = before;
            if (CurrentScene is not null)
                CurrentScene.IsReady = CurrentScene.IsLoadedUIScene();
            failure = Result.Failure(e);
        }
        _isSceneChanging = false;
        Assets.IsHurried = CurrentScene?.Node.Id == FirstScene;
        steps.OnCompleted(failure);
    }
}
