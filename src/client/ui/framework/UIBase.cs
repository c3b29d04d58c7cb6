using R3;

namespace Verdanth;

/// <summary>
/// The base of everything on the screen that opens and closes. Its hooks run in a fixed order; one that fails is logged and does not stop
/// the others. When made: HandleInitializeAsync. When opened: SubscribeEvents, HandleOpen, HandleInitialize, the animation "Open",
/// HandleOpenComplete. When closed: HandleClose, HandleRelease, the animation "Close", HandleCloseComplete, UnsubscribeEvents.
/// </summary>
public partial class UIBase : Component, IPooled, ITutorialConditionTargetGetter
{
    public enum EState
    {
        None,
        Opening,
        Opened,
        Closing,
        Closed,
    }

    protected const string OPEN_ANIM_KEY = UIBaseAnimationContainer.OPEN_ANIM;
    protected const string CLOSE_ANIM_KEY = UIBaseAnimationContainer.CLOSE_ANIM;

    private List<UIBase>? _staticChilds;
    private readonly List<UIBase> _dynamicChilds = [],
        _fadingChilds = [];
    private UIBase? _dynamicParent;

    [Below]
    private List<IUIInitializable>? _initializables;
    private UISound? _uiSound;
    private UIBaseAnimationContainer? _animContainer;
    private Subject<UIBase>? _openedEvent,
        _openedCompleteEvent,
        _closedEvent;
    private bool _bEventSubscriptionDone;

    // Counts openings and closings. An opening or a closing that has waited for its animation stops if this number has changed.
    private int _sequence;

    /// <summary>Whether this goes to a pool after its close, to be opened again.</summary>
    public bool IsPoolItem;

    /// <summary>Called by a list item with how much taller than usual it is from now on, in canvas units.</summary>
    public Action<float>? ChangeSizeEvent;

    /// <summary>Subscriptions that last until the end of a close. Begin them in `SubscribeEvents`.</summary>
    protected readonly Lifetime _subscriptions = new();

    /// <summary>
    /// Bindings that last until a close begins. A row that is filled again while it is open has a `Lifetime` of its own for what it listens
    /// to: `SetData` clears that one first, and `HandleRelease` ends it.
    /// </summary>
    protected readonly Lifetime _disposables = new();

    protected readonly ComponentListenerHandleContainer _listenerHandleContainer = new();

    /// <summary>Work that must be done before this is shown.</summary>
    protected readonly AsyncUpdater _asyncUpdater = new();

    public EState State { get; set; }

    /// <summary>The address of the template that this was opened from.</summary>
    public string ResourcePath { get; private set; } = "";

    public Template? SourceTemplate { get; set; }
    internal bool HoldsTemplate;

    public UIBaseAnimationContainer? AnimContainer => _animContainer;

    /// <summary>Emits when this begins to open, before its view is filled.</summary>
    [Listed]
    public Observable<UIBase> OpenedEvent => _openedEvent ??= new Subject<UIBase>();

    /// <summary>Emits after the opening animation.</summary>
    [Listed]
    public Observable<UIBase> OpenedCompleteEvent => _openedCompleteEvent ??= new Subject<UIBase>();

    /// <summary>Emits during a close, when everything is released and the closing animation has not begun.</summary>
    public Observable<UIBase> ClosedEvent => _closedEvent ??= new Subject<UIBase>();

    public bool IsClosingOrClosed => State is EState.Closing or EState.Closed;

    /// <summary>
    /// Whether this is neither closed, closing nor destroyed. Check it after each wait for the server, and ask the window: a part of its
    /// template is never closed by itself, so it stays "open" when the window closes.
    /// </summary>
    public bool IsStillOpen => !IsDead && !IsClosingOrClosed;

    /// <summary>Whether the game is ending: then nothing may be shown or opened any more.</summary>
    protected static bool IsExiting => GameStarter.GameWillExit || Runtime.CurrentOrNull is not { IsQuitting: false };

    // The nearest UIBase objects below this that belong to its own template: they are initialised and released with it.
    private List<UIBase> StaticChilds
    {
        get
        {
            if (_staticChilds is null)
                Collect(Owner, _staticChilds = []);
            return _staticChilds;

            static void Collect(SceneObject above, List<UIBase> found)
            {
                foreach (var child in above.Children)
                {
                    if (child.Find<UIBase>() is not { } nearest)
                        Collect(child, found);
                    else if (nearest.SourceTemplate is null)
                        found.Add(nearest);
                }
            }
        }
    }

    // --- Hooks for derived classes

    protected override void OnCreated()
    {
        State = EState.None;
        CacheComponents();
        CacheSceneObjects();
        CheckBindings();
    }

    protected virtual void CacheComponents()
    {
        _animContainer = Find<UIBaseAnimationContainer>();
        _uiSound ??= Find<UISound>();
    }

    protected virtual void CacheSceneObjects() { }

    /// <summary>Called once, when the object is made. For bindings that last as long as the object.</summary>
    protected virtual void CheckBindings() { }

    /// <summary>Called once for each opening. Subscriptions that begin here must be given the lifetime `_subscriptions`.</summary>
    protected virtual void SubscribeEvents() { }

    /// <summary>Called at the end of a close. What is in `_subscriptions` ends by itself.</summary>
    protected virtual void UnsubscribeEvents() { }

    /// <summary>Begins work that must be done before this is shown. Add it to `_asyncUpdater`.</summary>
    protected virtual void HandleInitializeAsync() { }

    protected virtual void HandleOpen() => _uiSound.OrNull()?.Play(UISound.SoundType.Open);

    /// <summary>Fills the view. Called at each opening, after the children's.</summary>
    protected virtual void HandleInitialize() { }

    protected virtual void HandleOpenComplete() { }

    protected virtual void HandleClose() => _uiSound.OrNull()?.Play(UISound.SoundType.Close);

    /// <summary>Ends bindings and timers. Called when a close begins.</summary>
    protected virtual void HandleRelease() { }

    protected virtual void HandleCloseComplete() { }

    /// <summary>Shows what this had hidden.</summary>
    protected virtual void SceneShow()
    {
        if (!IsExiting)
            UIManager.Instance.SceneShow(this);
    }

    protected virtual void DestroyWidget()
    {
        if (!IsExiting)
            UIManager.Instance.DestroyWidget(this, false);
    }

    /// <summary>
    /// Takes what this needs from others while it is open, such as a lock of the camera's zoom. `GiveHoldsBack` returns that at the close,
    /// even when another hook has failed.
    /// </summary>
    private protected virtual void TakeHolds() { }

    private protected virtual void GiveHoldsBack() { }

    public virtual void Show() => Owner.Active = true;

    public virtual void Hide() => Owner.Active = false;

    /// <summary>Handles Escape. Returns false when this has no use for it, so that others are asked.</summary>
    public virtual bool NavigationBack() => false;

    /// <summary>Clicks the back button of the present page. Returns false on a first page, which has none.</summary>
    protected bool StepBack()
    {
        var back = Owner.FindAllBelow<UIORVEKButton>().FindLast(static button => button is { LeadsBack: true, IsActive: true });
        back?.OnClick.Raise();
        return back is not null;
    }

    public virtual bool CanInput() => true;

    public virtual void InitializeOpenParam(UIManager.UIOpenParam param) => ResourcePath = param.ResourcePath;

    public virtual Building? GetTutorialBuilding() => null;

    public virtual CommanderData? GetTutorialCommander() => null;

    public virtual IFieldObject? GetTutorialFieldObject() => null;

    public virtual string GetTutorialPopupId() => "";

    public virtual string GetTutorialToastId() => "";

    public virtual string GetTutorialId() => "";

    // --- Return to the pool, and destruction

    public virtual void OnReused() => State = EState.None;

    public virtual void OnReturn()
    {
        State = EState.Closed;
        EndEvents();
    }

    /// <summary>Releases everything that this holds when it is destroyed without having been closed.</summary>
    internal void Drop()
    {
        if (IsExiting || State == EState.Closed)
            return;
        var state = State;
        _sequence++;
        State = EState.Closed;
        if (state is EState.Opening or EState.Opened)
        {
            EndOpening();
            Release();
        }
        if (state == EState.None)
            return;
        Guard(SceneShow);
        EndUse();
    }

    protected override void OnDestroyed()
    {
        Drop();
        if (!IsExiting && UIManager.IsCreated)
            UIManager.Instance.Forget(this);
        _dynamicParent?._dynamicChilds.Remove(this);
        _asyncUpdater.Dispose();
        _listenerHandleContainer.Clear();
        _disposables.Dispose();
        _subscriptions.Dispose();
        EndEvents();
    }

    // Ends the subscriptions to this object's events: its next use from the pool does not concern the old subscribers.
    private void EndEvents()
    {
        var (opened, openedComplete, closed) = (_openedEvent, _openedCompleteEvent, _closedEvent);
        _openedEvent = _openedCompleteEvent = _closedEvent = null;
        opened?.Dispose();
        openedComplete?.Dispose();
        closed?.Dispose();
    }

    internal void Guard(Action hook)
    {
        try
        {
            hook();
        }
        catch (Exception e)
        {
            Log.Exception(e, ToString());
        }
    }
}
