namespace Engine;

/// A component that starts anew with each use of its object. The first one on the object's root is told.
public interface IPooled
{
    /// At each taking, the first one too, before the object is shown.
    void OnReused();

    /// At each return: the object is off already, and its `Use` has ended.
    void OnReturn();
}
