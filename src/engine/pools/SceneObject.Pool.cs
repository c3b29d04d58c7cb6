namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>The template that this object is the root of, if it was made from one.</summary>
    public Template? MadeFrom { get; internal set; }

    /// <summary>True while the object waits in its pool.</summary>
    public bool IsParked { get; internal set; }

    /// <summary>Ends everything that belongs to this use of the object and of all below it.</summary>
    internal void EndUse()
    {
        using var borrowed = new BorrowedList<SceneObject>();
        var all = borrowed.Items;
        CollectSubtree(all, visibleOnly: false);
        for (var i = all.Count - 1; i >= 0; i--)
            all[i]._use?.Clear();
    }
}
