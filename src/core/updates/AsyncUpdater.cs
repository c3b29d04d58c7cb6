using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// Gathers work that is still on its way (assets, answers of the server) and what to do once all of it is there.
/// A parent can gather the updaters of its children; theirs is done first.
/// </summary>
public sealed class AsyncUpdater : IDisposable
{
    private readonly List<Observable<Unit>> _observables = [];
    private readonly List<Action> _onAsyncCompleteAction = [];
    private readonly List<Action> _onCompleteAction = [];
    private readonly List<AsyncUpdater> _nestedUpdaters = [];
    private IDisposable? _runningActionDisposable;
    private object? _run;

    public bool IsRunning() => _run is not null;

    // While a run waits, nothing joins it.

    public void Add(Action onComplete)
    {
        if (!IsRunning())
            _onCompleteAction.Add(onComplete);
    }

    public void Add(AsyncUpdater asyncUpdater)
    {
        if (!IsRunning())
            _nestedUpdaters.Add(asyncUpdater);
    }

    /// <summary>The action gets each value. Work that ends without one has arrived too.</summary>
    public void AddAsync<T>(Observable<T> observable, Action<T>? onComplete = null)
    {
        if (IsRunning())
            return;
        _observables.Add(
            observable
                .Select(value =>
                {
                    if (onComplete is not null)
                        _onAsyncCompleteAction.Add(() => onComplete(value));
                    return Unit.Default;
                })
                .DefaultIfEmpty(Unit.Default)
        );
    }

    /// <summary>Tells when everything has arrived and is done. With nothing to wait for, all is done before this returns.</summary>
    public Observable<Unit> AsCombineObservable()
    {
        if (IsRunning())
            return Observable.ReturnUnit();
        var work = new List<Observable<Unit>>();
        CollectWork(work);
        if (work.Count == 0)
        {
            Complete();
            return Observable.ReturnUnit();
        }
        var run = new object();
        return Observable
            .CombineLatest(work)
            .Select(_ =>
            {
                Complete();
                return Unit.Default;
            })
            .Do(
                onCompleted: result =>
                {
                    if (result.IsFailure)
                        Log.Exception(result.Exception);
                },
                onSubscribe: () => _run = run,
                onDispose: () =>
                {
                    if (_run == run)
                        Clear();
                }
            );
    }

    /// <summary>Runs by itself.</summary>
    public void RunAction()
    {
        if (IsRunning())
            return;
        var running = AsCombineObservable().Subscribe(static _ => { }, static _ => { });
        if (IsRunning())
            _runningActionDisposable = running;
    }

    public void Dispose()
    {
        _runningActionDisposable?.Dispose();
        Clear();
    }

    private void CollectWork(List<Observable<Unit>> work)
    {
        foreach (var nested in _nestedUpdaters)
            if (!nested.IsRunning())
                nested.CollectWork(work);
        work.AddRange(_observables);
    }

    private void Complete()
    {
        // Set here too when there was nothing to wait for, so that no action can begin a run within this one.
        _run ??= this;
        var actions = new List<Action>();
        CollectActions(actions, static updater => updater._onAsyncCompleteAction);
        CollectActions(actions, static updater => updater._onCompleteAction);
        foreach (var action in actions)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Exception(e, action.Method.DeclaringType?.FullName);
            }
        }
        Clear();
    }

    private void CollectActions(List<Action> actions, Func<AsyncUpdater, List<Action>> kind)
    {
        foreach (var nested in _nestedUpdaters)
            if (!nested.IsRunning())
                nested.CollectActions(actions, kind);
        actions.AddRange(kind(this));
    }

    private void Clear()
    {
        _run = null;
        _runningActionDisposable = null;
        _onAsyncCompleteAction.Clear();
        _onCompleteAction.Clear();
        _observables.Clear();
        foreach (var nested in _nestedUpdaters)
            if (!nested.IsRunning())
                nested.Clear();
        _nestedUpdaters.Clear();
    }
}
