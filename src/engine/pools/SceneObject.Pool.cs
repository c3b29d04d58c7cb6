namespace Engine;

public sealed partial class SceneObject
{
    /// The template that this object is the root of, if it was made from one.
    public Template? MadeFrom { get; internal set; }

    /// True while the object waits in its pool.
    public bool IsParked { get; internal set; }

    /// Ends everything that belongs to this use of the object and of all below it.
    internal void EndUse()
    {
        var all = Subtree();
        for (var i = all.Count - 1; i >= 0; i--) all[i]._use?.Clear();
    }
}
