namespace Engine;

/// <summary>How assets of one class come from the cooked content. `Read` runs on other threads, everything else on the main one.</summary>
public abstract class AssetLoader
{
    /// <summary>The class that is asked for; classes below it come here too.</summary>
    public abstract Type Type { get; }

    /// <summary>The one name of the asset with that address, however it was written; null when there is none.</summary>
    protected internal abstract string? Find(string address);

    /// <summary>False when `Read` has nothing to do, so that no other thread need be asked.</summary>
    protected internal virtual bool Reads => true;

    /// <summary>Does the slow part, away from the main thread unless that waits for it.</summary>
    protected internal virtual object? Read(string name) => null;

    /// <summary>Asks for other assets that must be there before this one is finished.</summary>
    protected internal virtual void Require(AssetEntry entry) { }

    /// <summary>
    /// Does a small piece of the rest and answers true when the asset is ready in `entry.Value`. Called again until then.
    /// </summary>
    protected internal abstract bool Finish(AssetEntry entry);

    protected internal virtual void Free(AssetEntry entry) { }

    /// <summary>Files have changed while the game runs: takes those that the asset was made of into the living one.</summary>
    protected internal virtual void Refresh(AssetEntry entry, IReadOnlySet<string> changed) { }
}
