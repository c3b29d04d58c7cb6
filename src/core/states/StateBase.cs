/*
 * Guards the three hooks with `IsActive`, so that a repeated enter, a repeated exit or an update
 * outside the active time does nothing.
 */
namespace Verdanth;

/// <summary>A state that is entered, updated each frame and left. Override the three hooks.</summary>
public abstract class StateBase(StateMachineBase stateMachineBase) : TransitionableInfoBase, ITransitionable
{
    protected StateMachineBase StateMachineBase { get; } = stateMachineBase;

    public virtual void OnEnter()
    {
        if (IsActive)
            return;
        IsActive = true;
        LastEnterTime = TimeUtil.Time;
        OnStateEnter();
    }

    public virtual void OnUpdate(float deltaTime)
    {
        if (IsActive)
            OnStateUpdate(deltaTime);
    }

    public virtual void OnExit()
    {
        if (!IsActive)
            return;
        // Changed before the hook runs, so `GetActiveTime` already gives the final length there:
        // entered at 10 and left at 14, it returns 4.
        IsActive = false;
        LastExitTime = TimeUtil.Time;
        OnStateExit();
    }

    protected virtual void OnStateEnter() { }

    protected virtual void OnStateUpdate(float deltaTime) { }

    protected virtual void OnStateExit() { }
}
