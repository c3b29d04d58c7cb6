namespace Verdanth;

/// <summary>
/// A state whose enter, update and exit are tasks. `IsActive` changes when the enter or the exit begins. No update starts while another
/// task of the state still runs.
/// </summary>
public abstract class AsyncStateBase(AsyncStateMachineBase stateMachineBase) : AsyncTransitionableInfoBase, IAsyncTransitionable
{
    [Listed]
    protected AsyncStateMachineBase StateMachineBase { get; } = stateMachineBase;

    public virtual void OnEnter()
    {
        if (IsActive)
            return;
        Queue(() =>
        {
            IsActive = true;
            LastEnterTime = TimeUtil.Time;
            return HandleAsyncStateEnter();
        });
    }

    /// <summary>
    /// Starts an update, unless a task still runs. The update gets the length of the frame in which it begins, not `deltaTime`.
    /// </summary>
    public virtual void OnUpdate(float deltaTime)
    {
        if (IsActive && !IsAsyncTaskRunning())
            Queue(() => HandleAsyncStateUpdate(TimeUtil.DeltaTime));
    }

    public virtual void OnExit()
    {
        if (!IsActive)
            return;
        Queue(() =>
        {
            IsActive = false;
            LastExitTime = TimeUtil.Time;
            return HandleAsyncStateExit();
        });
    }

    protected virtual Task HandleAsyncStateEnter() => Task.CompletedTask;

    protected virtual Task HandleAsyncStateUpdate(float deltaTime) => Task.CompletedTask;

    protected virtual Task HandleAsyncStateExit() => Task.CompletedTask;
}
