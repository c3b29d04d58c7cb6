namespace Verdanth;

/// <summary>
/// A job that may still be cancelled before it runs. Job objects are pooled and used again, so callers keep a `CancelDispose`, which
/// cancels only their own use.
/// </summary>
public abstract class CancelableJob
{
    private int _cookie;
    private int _validCookie;
    private Lifetime? _lifetime;
    private CancelDispose? _endsWithLifetime;

    /// <summary>The number of the object's current use.</summary>
    public int ValidCookie => _validCookie;

    protected bool IsValid => _cookie == _validCookie;

    /// <summary>Cancels the job that had this cookie. Does nothing when the object has been reused for a later job.</summary>
    public void Cancel(int originValidCookie)
    {
        if (originValidCookie == _validCookie && IsValid)
            _cookie++;
    }

    /// <summary>Cancels the job if the lifetime ends before the job has run.</summary>
    public CancelDispose EndWith(Lifetime lifetime)
    {
        EndUse();
        _lifetime = lifetime;
        _endsWithLifetime = lifetime.Add(new CancelDispose(this));
        return _endsWithLifetime;
    }

    private protected void EndUse()
    {
        if (_endsWithLifetime is not null)
            _lifetime?.Remove(_endsWithLifetime);
        _lifetime = null;
        _endsWithLifetime = null;
    }

    private protected void BeginUse() => _cookie = _validCookie = _cookie == int.MaxValue ? 0 : _cookie + 1;
}

/// <summary>Cancels one use of a pooled job object, and no later use.</summary>
public sealed class CancelDispose(CancelableJob job) : IDisposable
{
    private readonly int _validCookie = job.ValidCookie;

    public void Dispose() => job.Cancel(_validCookie);
}
