using Engine;

namespace Verdanth;

/// <summary>
/// The base of every full-screen interface: the login, the HUD, the commanders' hall. One of them is always there, behind all popups.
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

    public DataCenter.Scene.DataNode? Node { get; private set; }

    /// <summary>Names what stands along its upper edge, and messages should not cover. Asked in each frame with a message.</summary>
    internal virtual void AddKeptFree(List<SceneObject> kept) => kept.AddRange(_titles);

    public void Initialize(DataCenter.Scene.DataNode row) => Node = row;

    /// <summary>For a scene whose row leaves the music to it.</summary>
    public void SetSceneSoundDataListener(Action<SceneSoundDataProxyBase> listener)
    {
        _sceneSoundDataListener = listener;
        CallSceneSoundDataListener();
    }

    /// <summary>Tells the listener what should sound now.</summary>
    protected virtual void CallSceneSoundDataListener() { }

    /// <summary>Where the way back leads, and what the new scene is told before it is shown.</summary>
    public virtual (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => default;

    /// <summary>The way back, if this button does no more than lead there.</summary>
    internal virtual UIORVEKButton? FindWayOutLike(UIORVEKButton button) => null;

    /// <summary>Where there is no way back, the game asks whether to quit.</summary>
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
