namespace Verdanth;

/// One use of a pooled piece of work. Its objects are used again, so hold a CancelDispose rather than the job itself.
public abstract class CancelableJob
{
    private int _cookie;
    private int _validCookie;

    /// Names the current use.
    public int ValidCookie => _validCookie;

    protected bool IsValid => _cookie == _validCookie;

    /// Does nothing when the object serves a later use by now.
    public void Cancel(int originValidCookie)
    {
        if (originValidCookie == _validCookie && IsValid) _cookie++;
    }

    private protected void BeginUse() => _cookie = _validCookie = _cookie == int.MaxValue ? 0 : _cookie + 1;
}

/// Cancels this use of a job, and no later one.
public sealed class CancelDispose(CancelableJob job) : IDisposable
{
    private readonly int _validCookie = job.ValidCookie;

    public void Dispose() => job.Cancel(_validCookie);
}
