namespace Verdanth;

/// <summary>
/// A state whose hooks are tasks. It becomes active when its enter begins, and inactive when its exit does; updates
/// are left out while something runs.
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

    /// <summary>The hook gets the length of the frame in which it runs.</summary>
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
