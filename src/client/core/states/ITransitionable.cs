namespace Verdanth;

/// Whatever can be a state of a machine; machines themselves too.
public interface ITransitionable
{
    void OnEnter();
    void OnUpdate(float deltaTime);
    void OnExit();

    /// Seconds since the enter, or the length of the last stay.
    float GetActiveTime();
}

/// When a state or machine was entered and left, in scaled game time.
public abstract class TransitionableInfoBase
{
    public bool IsActive { get; private protected set; }
    public double LastEnterTime { get; private protected set; }
    public double LastExitTime { get; private protected set; }

    public virtual float GetActiveTime() => (float)((IsActive ? TimeUtil.Time : LastExitTime) - LastEnterTime);
}
