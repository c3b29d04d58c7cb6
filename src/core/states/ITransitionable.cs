namespace Verdanth;

/// <summary>Whatever can be a state of a machine; machines themselves too.</summary>
public interface ITransitionable
{
    void OnEnter();
    void OnUpdate(float deltaTime);
    void OnExit();

    /// <summary>Seconds since the enter, or the length of the last stay.</summary>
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
