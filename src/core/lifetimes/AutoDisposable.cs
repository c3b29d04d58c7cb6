namespace Verdanth;

/// <summary>Holds one subscription or timer at a time: binding the next ends the one before.</summary>
public sealed class AutoDisposable : IDisposable
{
    private IDisposable? _disposable;

    /// <summary>True while nothing is bound. This object can be used again at any time.</summary>
    public bool IsDisposed => _disposable is null;

    public AutoDisposable Bind(IDisposable disposable)
    {
        Unbind();
        _disposable = disposable;
        return this;
    }

    public void Unbind()
    {
        var bound = _disposable;
        _disposable = null;
        bound?.Dispose();
    }

    public void Dispose() => Unbind();

    /// <summary>
    /// Ends what is bound when the lifetime ends. Can be called at every binding: the lifetime keeps this object only once.
    /// </summary>
    public AutoDisposable EndWith(Lifetime lifetime)
    {
        lifetime.Remove(this);
        return lifetime.Add(this);
    }
}
