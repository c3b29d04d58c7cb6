namespace Engine;

/// <summary>A component that is reset with each use of a pooled object. Only the first one on the object's root is called.</summary>
public interface IPooled
{
    /// <summary>Called whenever the object is taken from its pool, even for the first time, before it is shown.</summary>
    void OnReused();

    /// <summary>Called when the object goes back to its pool. It is inactive by then, and its `Use` has ended.</summary>
    void OnReturn();
}
