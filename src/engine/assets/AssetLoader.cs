namespace Engine;

/// How assets of one class come from the cooked content. `Read` runs on other threads, everything else on the main one.
public abstract class AssetLoader
{
    /// The class that is asked for; classes below it come here too.
    public abstract Type Type { get; }

    /// The one name of the asset with that address, however it was written; null when there is none.
    protected internal abstract string? Find(string address);

    /// Does the slow part, away from the main thread.
    protected internal virtual object? Read(string name) => null;

    /// Asks for other assets that must be there before this one is finished.
    protected internal virtual void Require(AssetEntry entry) { }

    /// Does a small piece of the rest and answers true when the asset is ready in `entry.Value`. Called again until then.
    protected internal abstract bool Finish(AssetEntry entry);

    protected internal virtual void Free(AssetEntry entry) { }

    /// Files have changed while the game runs: takes those that the asset was made of into the living one.
    protected internal virtual void Refresh(AssetEntry entry, IReadOnlySet<string> changed) { }
}
