namespace Verdanth;

/// <summary>
/// Collects tasks, such as loading assets or asking the server, and actions to call when all of them are done. An updater can include
/// others, such as those of child widgets.
/// </summary>
public sealed class AsyncUpdater : IDisposable
{
    private readonly List<Func<Task>> _work = [];
    private List<Action> _onAsyncCompleteAction = [];
    private readonly List<Action> _onCompleteAction = [];
    private readonly List<AsyncUpdater> _nestedUpdaters = [];
    private object? _run;

    public bool IsRunning() => _run is not null;

    // While the updater runs, nothing can be added or started.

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

    /// <summary>Adds a task, which starts with the run, and an action for its result. A cancelled task counts as done.</summary>
    public void AddAsync<T>(Func<Task<T>> work, Action<T>? onComplete = null)
    {
        if (IsRunning())
            return;
        _work.Add(async () =>
        {
            // The list of this run. If the run is aborted, the next one gets a new list, without late results of this one.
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

    /// <summary>
    /// Starts all tasks, waits for them and then calls all actions: first those for the tasks' results, then the others, and each time
    /// those of included updaters first. If a task fails, no action is called. Without any task, all actions are called before this
    /// returns.
    /// </summary>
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
            // The run may have been aborted while it waited.
            if (_run != run)
                return;
        }
        Complete();
    }

    /// <summary>Starts a run without waiting for its end.</summary>
    [Listed]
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
        // Marks the updater as running also when there was no task, so that no action can start another run within this one.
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
