namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>The template of which this object is the root; null for all other objects.</summary>
    public Template? MadeFrom { get; internal set; }

    /// <summary>Whether the object is in its pool.</summary>
    public bool IsParked { get; internal set; }

    /// <summary>Ends the `Use` of this object and of all below it.</summary>
    internal void EndUse()
    {
        using var borrowed = new BorrowedList<SceneObject>();
        var all = borrowed.Items;
        CollectSubtree(all, visibleOnly: false);
        for (var i = all.Count - 1; i >= 0; i--)
            all[i]._use?.Clear();
    }
}
