using Engine;

namespace Verdanth;

/// <summary>One use of a pooled piece of work. Its objects are used again, so hold a CancelDispose rather than the job itself.</summary>
public abstract class CancelableJob
{
    private int _cookie;
    private int _validCookie;
    private Lifetime? _lifetime;
    private CancelDispose? _endsWithLifetime;

    /// <summary>Names the current use.</summary>
    public int ValidCookie => _validCookie;

    protected bool IsValid => _cookie == _validCookie;

    /// <summary>Does nothing when the object serves a later use by now.</summary>
    public void Cancel(int originValidCookie)
    {
        if (originValidCookie == _validCookie && IsValid)
            _cookie++;
    }

    /// <summary>Cancels this use when the lifetime ends first.</summary>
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

/// <summary>Cancels this use of a job, and no later one.</summary>
public sealed class CancelDispose(CancelableJob job) : IDisposable
{
    private readonly int _validCookie = job.ValidCookie;

    public void Dispose() => job.Cancel(_validCookie);
}
