namespace Engine;

/// <summary>Loads assets of one class from the cooked content. `Read` runs on other threads, everything else on the main thread.</summary>
public abstract class AssetLoader
{
    /// <summary>The class of the assets. Requests for classes derived from it come here, too.</summary>
    public abstract Type Type { get; }

    /// <summary>Returns the asset's one name, whichever of its addresses is given; null when there is no such asset.</summary>
    protected internal abstract string? Find(string address);

    /// <summary>False when `Read` does nothing, so that no other thread is started for it.</summary>
    protected internal virtual bool Reads => true;

    /// <summary>Does the slow part of loading: on another thread, or on the main thread when the asset is needed at once.</summary>
    protected internal virtual object? Read(string name) => null;

    /// <summary>Requests the other assets that this one needs, with `entry.Require`.</summary>
    protected internal virtual void Require(AssetEntry entry) { }

    /// <summary>
    /// Does one small step of what is left to do after `Read`, and is called again until it returns true. The asset is then ready in
    /// `entry.Value`.
    /// </summary>
    protected internal abstract bool Finish(AssetEntry entry);

    protected internal virtual void Free(AssetEntry entry) { }

    /// <summary>Updates a loaded asset in place after files have changed while the game runs. `changed` holds their full paths.</summary>
    protected internal virtual void Refresh(AssetEntry entry, IReadOnlySet<string> changed) { }
}
