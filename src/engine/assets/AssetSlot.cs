namespace Engine;

/// <summary>Holds one asset at a time, for a view that shows different ones in turn.</summary>
public sealed class AssetSlot<T> : IDisposable
    where T : class
{
    private Asset<T>? _held;

    /// <summary>
    /// Loads the asset at once and releases the one before. It stays loaded until another is asked for, or `lifetime` ends.
    /// </summary>
    public T? Get(string? address, Lifetime lifetime)
    {
        address ??= "";
        if (_held?.Address == address)
            return _held.Value;
        var before = _held;
        _held = Assets.Get<T>(address);
        if (before is null)
            lifetime.Add(this);
        else
            before.Dispose();
        return _held?.Value;
    }

    public void Dispose()
    {
        _held?.Dispose();
        _held = null;
    }
}
