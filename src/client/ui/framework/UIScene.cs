namespace Verdanth;

/// <summary>
/// The base of every full-screen interface: the login, the main screen, the commanders' hall. One scene is always open, behind all popups.
/// </summary>
public partial class UIScene : UIBase
{
    private const string LOCK_ZOOM_REASON = "OpenedUIScene";

    private IDisposable? _zoomLock;
    protected UIORVEKButton? _backButton;

    private List<SceneObject> _titles = [];
    protected Action<SceneSoundDataProxyBase>? _sceneSoundDataListener;

    /// <summary>The map's camera cannot zoom while this is open.</summary>
    public bool LockCameraZoom = true;

    /// <summary>How far messages are shown beside the screen's middle, in canvas units; below 0 to the left.</summary>
    public float MessageShift;

    public DataCenter.Scene.DataNode? Node { get; private set; }

    /// <summary>
    /// Adds to `kept` what messages must not cover, such as the titles at the upper edge. Called in each frame while a message is shown.
    /// </summary>
    internal virtual void AddKeptFree(List<SceneObject> kept) => kept.AddRange(_titles);

    public void Initialize(DataCenter.Scene.DataNode row) => Node = row;

    /// <summary>
    /// Sets the listener that plays this scene's sounds. Used when the scene's row leaves the choice of them to the scene.
    /// </summary>
    public void SetSceneSoundDataListener(Action<SceneSoundDataProxyBase> listener)
    {
        _sceneSoundDataListener = listener;
        CallSceneSoundDataListener();
    }

    /// <summary>Tells the listener which sounds to play now.</summary>
    protected virtual void CallSceneSoundDataListener() { }

    /// <summary>
    /// The id of the scene that `Back` opens, and an action that prepares that scene before it is shown. The id is null when `Back` leads
    /// nowhere.
    /// </summary>
    public virtual (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => default;

    /// <summary>Returns the scene's back button if `button` does the same as that and no more, else null.</summary>
    internal virtual UIORVEKButton? FindWayOutLike(UIORVEKButton button) => null;

    /// <summary>Opens the previous scene. Where there is none, asks whether to quit the game.</summary>
    public virtual void Back()
    {
        if (BackSceneParams is ({ Length: > 0 } id, var beforeInitialize))
            UISceneManager.Instance.OpenScene(id, beforeInitialize);
        else
            UIManager.Instance.OpenPopupAsync<UIPopupBase>(
                "UISimpleExitPopup",
                popup => popup.SubscribeButtonEvents(_ => Runtime.Current.Quit())
            );
    }

    public override bool NavigationBack() => true;

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _backButton.OrNull()?.OnClick.Listen(_subscriptions, Back);
    }

    private protected override void TakeHolds()
    {
        if (LockCameraZoom)
            _zoomLock ??= CameraManager.Instance.ZoomLocks.Take(Life, LOCK_ZOOM_REASON);
    }

    private protected override void GiveHoldsBack()
    {
        _zoomLock?.Dispose();
        _zoomLock = null;
    }
}
