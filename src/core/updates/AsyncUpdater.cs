using Engine;

namespace Verdanth;

/// <summary>
/// Gathers work that is still on its way (assets, answers of the server) and what to do once all of it is there.
/// A parent can gather the updaters of its children; theirs is done first.
/// </summary>
public sealed class AsyncUpdater : IDisposable
{
    private readonly List<Func<Task>> _work = [];
    private List<Action> _onAsyncCompleteAction = [];
    private readonly List<Action> _onCompleteAction = [];
    private readonly List<AsyncUpdater> _nestedUpdaters = [];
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

    /// <summary>The work begins with the run; the action gets its answer. Work that was cancelled has arrived too.</summary>
    public void AddAsync<T>(Func<Task<T>> work, Action<T>? onComplete = null)
    {
        if (IsRunning())
            return;
        _work.Add(async () =>
        {
            // A run that was given up has another list than the next.
            var arrived = _onAsyncCompleteAction;
            try
            {
                var value = await work();
                if (onComplete is not null)
                    arrived.Add(() => onComplete(value));
            }
            catch (OperationCanceledException) { }
        });
    }

    /// <summary>Ends when everything has arrived and is done. With nothing to wait for, all is done before this returns.</summary>
    public async Task AsCombineTask()
    {
        if (IsRunning())
            return;
        var work = new List<Func<Task>>();
        CollectWork(work);
        if (work.Count > 0)
        {
            var run = new object();
            _run = run;
            try
            {
                await Task.WhenAll(work.ConvertAll(static begin => begin()));
            }
            catch (Exception e)
            {
                Log.Exception(e);
                if (_run == run)
                    Clear();
            }
            // It may have been given up meanwhile.
            if (_run != run)
                return;
        }
        Complete();
    }

    /// <summary>Runs by itself.</summary>
    public void RunAction() => AsCombineTask().Forget();

    public void Dispose() => Clear();

    private void CollectWork(List<Func<Task>> work)
    {
        foreach (var nested in _nestedUpdaters)
            if (!nested.IsRunning())
                nested.CollectWork(work);
        work.AddRange(_work);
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
        _onAsyncCompleteAction = [];
        _onCompleteAction.Clear();
        _work.Clear();
        foreach (var nested in _nestedUpdaters)
            if (!nested.IsRunning())
                nested.Clear();
        _nestedUpdaters.Clear();
    }
}
