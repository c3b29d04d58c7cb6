/*
 * Turns the owner's enter, update and exit calls into queued tasks that drive the current state.
 * `OnEnter` enters the entry state, `OnUpdate` tries a transition first and otherwise updates the
 * current state, and `OnExit` leaves it. Each task ends only after the state's own task has ended,
 * so an outer machine that waits for this one also waits for the states inside it.
 */
using static Verdanth.AsyncTransitionableUtils;

namespace Verdanth;

/// <summary>
/// A machine of asynchronous states. It waits until its current state has finished a task before it starts the state's next one.
/// Transitions work as in `StateMachineBase`; a new state does not wait for the exit of the old one.
/// </summary>
public abstract class AsyncStateMachineBase : AsyncTransitionableInfoBase, IAsyncTransitionable
{
    private readonly TransitionController _transitionController = new();

    /// <summary>
    /// The cast holds because `AddTransitionable` is the one way into the private controller, and
    /// it takes only `IAsyncTransitionable`.
    /// </summary>
    private IAsyncTransitionable? Current => (IAsyncTransitionable?)_transitionController.CurrTransitionable;

    protected void SetEntryName(string name) => _transitionController.EntryName = name;

    public void AddTransitionable(string name, IAsyncTransitionable transitionable) =>
        _transitionController.AddTransitionable(name, transitionable);

    public void AddTransition(string fromName, string toName, Func<bool> func) =>
        _transitionController.AddTransition(fromName, toName, func);

    public virtual void OnEnter()
    {
        if (IsActive)
            return;
        Queue(async () =>
        {
            IsActive = true;
            await WaitForComplete(Current);
            LastEnterTime = TimeUtil.Time;
            _transitionController.Machine = this;
            _transitionController.EnterState(_transitionController.EntryName);
            await WaitForComplete(Current);
        });
    }

    public virtual void OnUpdate(float deltaTime)
    {
        if (!IsActive)
            return;
        CoreGame.Current.Watch(this, null);
        // Comes before the check for a running task, so a transition can happen during a long
        // update. The old state then queues its exit behind that update.
        if (_transitionController.TransitionOnUpdate && TryTransition())
            return;
        if (IsAsyncTaskRunning())
            return;
        Queue(async () =>
        {
            // After a transition the new state may still be entering, and until that ends its
            // `OnUpdate` would do nothing.
            await WaitForComplete(Current);
            var updated = Current;
            updated?.OnUpdate(TimeUtil.DeltaTime);
            await WaitForComplete(updated);
        });
    }

    public virtual void OnExit()
    {
        if (!IsActive)
            return;
        Queue(async () =>
        {
            // Set before the wait, so that `TryTransition` can't replace the state in the
            // meantime.
            IsActive = false;
            // Kept because `ExitCurrentState` clears `Current`, and a wait for null would end at
            // once.
            var last = Current;
            await WaitForComplete(last);
            LastExitTime = TimeUtil.Time;
            _transitionController.ExitCurrentState();
            await WaitForComplete(last);
        });
    }

    public bool TryTransition()
    {
        TransitionController.StateTransitionDef? next = null;
        return IsActive && _transitionController.TryTransition(ref next);
    }

    public ITransitionable? GetCurrTransitionable() => _transitionController.CurrTransitionable;

    public string? GetCurrTransitionableName() => _transitionController.CurrTransitionableName;

    public float GetCurrTransitionableActiveTime() => GetCurrTransitionable()?.GetActiveTime() ?? 0;

    public string? GetCurrTransitionableDisplayName() =>
        GetCurrTransitionable() is AsyncStateMachineBase nested
            ? $"{GetCurrTransitionableName()} => {nested.GetCurrTransitionableDisplayName()}"
            : GetCurrTransitionableName();
}

public abstract class AsyncStateMachineInstance<T>(T context) : AsyncStateMachineBase
{
    public T Context { get; } = context;
}
