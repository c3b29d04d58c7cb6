namespace Verdanth;

/// <summary>
/// A machine of named states that its owner enters once and updates each frame. A machine can be a state of another. A derived class
/// registers its states in its constructor, then sets the entry name, then adds the transitions.
/// </summary>
public abstract class StateMachineBase : TransitionableInfoBase, ITransitionable
{
    protected TransitionController TransitionController { get; } = new();

    protected void SetEntryName(string name) => TransitionController.EntryName = name;

    protected void AddTransitionable(string name, ITransitionable transitionable) =>
        TransitionController.AddTransitionable(name, transitionable);

    protected void AddTransition(string fromName, string toName, Func<bool> func) =>
        TransitionController.AddTransition(fromName, toName, func);

    public virtual void OnEnter()
    {
        if (IsActive)
            return;
        IsActive = true;
        LastEnterTime = TimeUtil.Time;
        TransitionController.Machine = this;
        TransitionController.ManuallyMoveState(TransitionController.EntryName, null);
    }

    /// <summary>
    /// Changes to another state if a transition is due, or else updates the current state. A new state is first updated in the next frame.
    /// </summary>
    public virtual void OnUpdate(float deltaTime)
    {
        if (!IsActive || GetCurrTransitionable() is null)
            return;
        CoreGame.Current.Watch(this, null);
        if (TransitionController.TransitionOnUpdate && TryTransition())
            return;
        GetCurrTransitionable()?.OnUpdate(deltaTime);
    }

    public virtual void OnExit()
    {
        if (!IsActive)
            return;
        IsActive = false;
        LastExitTime = TimeUtil.Time;
        TransitionController.ExitCurrentState();
    }

    public bool TryTransition()
    {
        TransitionController.StateTransitionDef? next = null;
        return IsActive && TransitionController.TryTransition(ref next);
    }

    public void ManuallyMoveState(string targetStateName, Action? beforeEnter = null)
    {
        if (IsActive)
            TransitionController.ManuallyMoveState(targetStateName, beforeEnter);
    }

    public ITransitionable? GetCurrTransitionable() => TransitionController.CurrTransitionable;

    public string? GetCurrTransitionableName() => TransitionController.CurrTransitionableName;

    public float GetCurrTransitionableActiveTime() => GetCurrTransitionable()?.GetActiveTime() ?? 0;

    /// <summary>Returns the name of the current state and those of the states nested in it, such as "Battle => Move => Idle".</summary>
    public string? GetCurrTransitionableDisplayName() =>
        GetCurrTransitionable() is StateMachineBase nested
            ? $"{GetCurrTransitionableName()} => {nested.GetCurrTransitionableDisplayName()}"
            : GetCurrTransitionableName();
}

/// <summary>The data that the states of a machine share.</summary>
public abstract class StateContext
{
    public virtual void Reset() { }
}

public abstract class StateMachineInstance<T>(T context) : StateMachineBase
{
    public T Context { get; } = context;
}
