namespace Engine;

/// <summary>A component that starts anew with each use of its object. The first one on the object's root is told.</summary>
public interface IPooled
{
    /// <summary>At each taking, the first one too, before the object is shown.</summary>
    void OnReused();

    /// <summary>At each return: the object is off already, and its `Use` has ended.</summary>
    void OnReturn();
}
