using R3;

namespace Verdanth;

/// <summary>The order in which a piece of interface is initialised, opened, closed and released.</summary>
public partial class UIBase
{
    /// <summary>Opens this. `onOpenAnimCompleted` runs after the opening animation, and never if there is none.</summary>
    public void Open(Action? onOpenAnimCompleted = null) => OpenSequence(true, onOpenAnimCompleted).Forget();

    public void Open(bool canPlayOpenAnim) => OpenSequence(canPlayOpenAnim, null).Forget();

    /// <summary>Closes this. If it is closing or closed already, nothing happens and `closeCompleted` does not run.</summary>
    public void Close(Action? closeCompleted = null, bool isCallDestroyWidget = true) =>
        CloseSequence(closeCompleted, isCallDestroyWidget).Forget();

    /// <summary>Closes this at once, without animation and events. Used when the game ends.</summary>
    public void CloseAtExit()
    {
        if (State == EState.Closed)
            return;
        if (State == EState.Closing)
            _animContainer.OrNull()?.StopAnimAll();
        _sequence++;
        Release();
        EndOpening();
        State = EState.Closed;
        EndUse();
    }

    public void InitializeComponents()
    {
        foreach (var one in _initializables ??= FindAllBelow<IUIInitializable>())
            if (one is not Component { IsDead: true })
                Guard(one.OnInitializeComponent);
    }

    public void DeinitializeComponents()
    {
        if (_initializables is null)
            return;
        foreach (var one in _initializables)
            if (one is not Component { IsDead: true })
                Guard(one.OnDeinitializeComponent);
    }

    /// <summary>
    /// Runs `HandleInitializeAsync` here and in the template's children, and returns a task that ends when the work of all is done.
    /// </summary>
    public Task InitializeAsync()
    {
        GatherWork();
        return _asyncUpdater.AsCombineTask();
    }

    /// <summary>Initialises the children first, and then this.</summary>
    public void Initialize()
    {
        foreach (var child in StaticChilds)
            if (!child.IsDead)
                child.Initialize();
        Guard(HandleInitialize);
        if (Find<ITutorialUITrigger>() is { } trigger)
            Guard(() => trigger.TryStartTutorial(this));
    }

    /// <summary>
    /// Ends all bindings, and closes the children that were added at run time. Not called when a row is filled again: see `_disposables`.
    /// </summary>
    public void Release()
    {
        Guard(HandleRelease);
        foreach (var child in StaticChilds)
            if (!child.IsDead)
                child.Release();
        var made = _dynamicChilds.ToArray();
        _dynamicChilds.Clear();
        foreach (var child in made)
            if (!child.IsDead)
                child.Close();
        _disposables.Clear();
        _listenerHandleContainer.Clear();
    }

    /// <summary>Adds a child that closes together with this.</summary>
    public void AddDynamicChild(UIBase child)
    {
        child._dynamicParent?._dynamicChilds.Remove(child);
        child._dynamicParent = this;
        _dynamicChilds.Add(child);
    }

    public void AddChildAsyncUpdater()
    {
        foreach (var child in StaticChilds.Concat(_dynamicChilds))
        {
            if (child.IsDead)
                continue;
            child.AddChildAsyncUpdater();
            _asyncUpdater.Add(child._asyncUpdater);
        }
    }

    /// <summary>
    /// Does the work that waits in `_asyncUpdater`, here and in all children. Needed for instance after another tab was chosen.
    /// </summary>
    public async Task ExecuteAllAsyncUpdateWait()
    {
        AddChildAsyncUpdater();
        await _asyncUpdater.AsCombineTask();
    }

    [Listed]
    public void ExecuteAllAsyncUpdate() => ExecuteAllAsyncUpdateWait().Forget();

    private void GatherWork()
    {
        Guard(HandleInitializeAsync);
        foreach (var child in StaticChilds)
        {
            if (child.IsDead)
                continue;
            child.GatherWork();
            _asyncUpdater.Add(child._asyncUpdater);
        }
    }

    private async Task OpenSequence(bool canPlayOpenAnim, Action? onOpenAnimCompleted)
    {
        var sequence = ++_sequence;
        State = EState.Opening;
        if (!_bEventSubscriptionDone)
        {
            _bEventSubscriptionDone = true;
            Guard(SubscribeEvents);
        }
        _openedEvent?.OnNext(this);
        // A hook may close this again, which changes `_sequence`: then the rest of the opening is left out.
        if (sequence == _sequence)
            Guard(TakeHolds);
        if (sequence == _sequence)
            Guard(HandleOpen);
        if (sequence == _sequence)
            Initialize();
        if (sequence == _sequence && canPlayOpenAnim && HasValidAnim(OPEN_ANIM_KEY))
            await Finish(PlayOpenAnim(onOpenAnimCompleted));
        if (sequence != _sequence || IsDead)
            return;
        State = EState.Opened;
        Guard(HandleOpenComplete);
        _openedCompleteEvent?.OnNext(this);
    }

    private async Task CloseSequence(Action? closeCompleted, bool isCallDestroyWidget)
    {
        if (IsClosingOrClosed)
            return;
        var sequence = ++_sequence;
        var wasOpening = State == EState.Opening;
        State = EState.Closing;
        _asyncUpdater.Dispose();
        EndOpening();
        Release();
        _closedEvent?.OnNext(this);
        Guard(SceneShow);
        var wasSeen = Find<Canvas>() is not { IsComing: true };
        if (sequence == _sequence && !IsExiting && wasSeen && HasValidAnim(CLOSE_ANIM_KEY))
        {
            if (wasOpening)
                _animContainer!.ForceFinishAnim(OPEN_ANIM_KEY);
            await Finish(PlayCloseAnim(null));
        }
        foreach (var child in _fadingChilds)
            if (!child.IsDead && child.IsClosingOrClosed)
                child.Guard(child.DestroyWidget);
        _fadingChilds.Clear();
        // True when this was opened again or destroyed while the closing animation played.
        if (sequence != _sequence || IsDead)
            return;
        State = EState.Closed;
        DeinitializeComponents();
        Guard(HandleCloseComplete);
        _dynamicParent?._dynamicChilds.Remove(this);
        _dynamicParent = null;
        if (isCallDestroyWidget)
        {
            if (FadingAbove is { } above)
                above._fadingChilds.Add(this);
            else
                Guard(DestroyWidget);
        }
        EndSubscriptions();
        if (closeCompleted is not null)
            Guard(closeCompleted);
    }

    // The nearest ancestor that plays its closing animation; null if none does. This stays visible until that animation ends.
    private UIBase? FadingAbove
    {
        get
        {
            for (var above = Owner.Parent?.FindAbove<UIBase>(); above is not null; above = above.Owner.Parent?.FindAbove<UIBase>())
                if (above.State == EState.Closing && above.HasValidAnim(CLOSE_ANIM_KEY))
                    return above;
            return null;
        }
    }

    private void EndOpening()
    {
        Guard(HandleClose);
        Guard(GiveHoldsBack);
    }

    private void EndUse()
    {
        DeinitializeComponents();
        Guard(HandleCloseComplete);
        EndSubscriptions();
    }

    private void EndSubscriptions()
    {
        Guard(UnsubscribeEvents);
        _subscriptions.Clear();
        _bEventSubscriptionDone = false;
    }

    private async Task Finish(Task animation)
    {
        try
        {
            await animation;
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            Log.Exception(e, ToString());
        }
    }
}
