using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// The base of everything on the screen that opens and closes. Hooks run in one fixed order; one that fails is logged, and the others still
/// get their turn.
/// Made: HandleInitializeAsync. Open: SubscribeEvents, HandleOpen, HandleInitialize, "Open" plays, HandleOpenComplete. Close: HandleClose,
/// HandleRelease, "Close" plays, HandleCloseComplete, UnsubscribeEvents.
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

    // Counts openings and closings: what still waits for an animation sees that it has been overtaken.
    private int _sequence;

    /// <summary>After its close it waits in a pool for the next opening.</summary>
    public bool IsPoolItem;

    /// <summary>The height of a list item, when it changes.</summary>
    public Action<float>? ChangeSizeEvent;

    /// <summary>Until the end of a close; for what SubscribeEvents begins.</summary>
    protected readonly Lifetime _subscriptions = new();

    /// <summary>Until the beginning of a close, or the next binding.</summary>
    protected readonly Lifetime _disposables = new();

    protected readonly ComponentListenerHandleContainer _listenerHandleContainer = new();

    /// <summary>Work that must be done before this is shown.</summary>
    protected readonly AsyncUpdater _asyncUpdater = new();

    public EState State { get; set; }

    /// <summary>The address that it was opened from.</summary>
    public string ResourcePath { get; private set; } = "";

    public Template? SourceTemplate { get; set; }
    internal bool HoldsTemplate;

    public UIBaseAnimationContainer? AnimContainer => _animContainer;

    /// <summary>Before the view is filled.</summary>
    [Listed]
    public Observable<UIBase> OpenedEvent => _openedEvent ??= new Subject<UIBase>();

    /// <summary>After the opening animation.</summary>
    public Observable<UIBase> OpenedCompleteEvent => _openedCompleteEvent ??= new Subject<UIBase>();

    /// <summary>When everything is released, before the closing animation.</summary>
    public Observable<UIBase> ClosedEvent => _closedEvent ??= new Subject<UIBase>();

    public bool IsClosingOrClosed => State is EState.Closing or EState.Closed;

    /// <summary>Nothing may be shown or called back to life any more.</summary>
    protected static bool IsExiting => GameStarter.GameWillExit || Runtime.CurrentOrNull is not { IsQuitting: false };

    /// <summary>Those in its template whose life is a part of this one's: the nearest below it, unless the template names them.</summary>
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

    // --- Hooks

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

    /// <summary>Bindings that live as long as the object.</summary>
    protected virtual void CheckBindings() { }

    /// <summary>Once an opening; what begins here belongs to `_subscriptions`.</summary>
    protected virtual void SubscribeEvents() { }

    /// <summary>`_subscriptions` end by themselves.</summary>
    protected virtual void UnsubscribeEvents() { }

    /// <summary>What goes to `_asyncUpdater` here is there before anybody sees this.</summary>
    protected virtual void HandleInitializeAsync() { }

    protected virtual void HandleOpen() => _uiSound.OrNull()?.Play(UISound.SoundType.Open);

    /// <summary>Fill the view here: it runs at each opening, after the children's.</summary>
    protected virtual void HandleInitialize() { }

    protected virtual void HandleOpenComplete() { }

    protected virtual void HandleClose() => _uiSound.OrNull()?.Play(UISound.SoundType.Close);

    /// <summary>Drop bindings and timers here.</summary>
    protected virtual void HandleRelease() { }

    protected virtual void HandleCloseComplete() { }

    /// <summary>Brings back what lay hidden behind this.</summary>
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

    /// <summary>Around HandleOpen and HandleClose, whatever those do: what an opening takes from others is given back.</summary>
    private protected virtual void TakeHolds() { }

    private protected virtual void GiveHoldsBack() { }

    public virtual void Show() => Owner.Active = true;

    public virtual void Hide() => Owner.Active = false;

    /// <summary>The way back was asked for: true when that was answered here.</summary>
    public virtual bool NavigationBack() => false;

    /// <summary>Does what the page's own way back does. False on a first page, which has none.</summary>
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

    // --- Pool and end

    public virtual void OnReused() => State = EState.None;

    public virtual void OnReturn()
    {
        State = EState.Closed;
        EndEvents();
    }

    /// <summary>Somebody destroys it without a close: whatever it holds is let go all the same.</summary>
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

    // Nobody who watched this use hears of the next one.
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
