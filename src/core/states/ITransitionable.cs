namespace Verdanth;

/// <summary>A state of a state machine. Machines are states, too, so that one can be part of another.</summary>
public interface ITransitionable
{
    void OnEnter();
    void OnUpdate(float deltaTime);
    void OnExit();

    /// <summary>Returns the seconds since the state was entered, or, once it has been left, how long it was active.</summary>
    float GetActiveTime();
}

/// <summary>When a state or machine was entered and left, in scaled game time.</summary>
public abstract class TransitionableInfoBase
{
    public bool IsActive { get; private protected set; }
    public double LastEnterTime { get; private protected set; }
    public double LastExitTime { get; private protected set; }

    public virtual float GetActiveTime() => (float)((IsActive ? TimeUtil.Time : LastExitTime) - LastEnterTime);
}
