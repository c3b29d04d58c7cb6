namespace Engine;

/// <summary>Holds one asset at a time, for a view that shows now this, now that.</summary>
public sealed class AssetSlot<T> : IDisposable
    where T : class
{
    private Asset<T>? _held;

    /// <summary>Loads it at once, in place of the one before. It stays loaded until another comes or the lifetime ends.</summary>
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
