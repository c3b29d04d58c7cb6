using R3;

namespace Verdanth;

/// <summary>
/// A subject that sends its values one by one and in order, when later frames have time to spare. For events that come in bursts and whose
/// listeners do visible work. Errors and the subject's completion are sent at once.
/// </summary>
public sealed class ThrottlingSubject<T> : Observable<T>, ISubject<T>, IDisposable
{
    private readonly Subject<(T Value, long Number)> _outObserver = new();
    private long _pushed;

    public void OnNext(T value)
    {
        var item = (value, ++_pushed);
        TimeSliceThrottler.Instance.ReserveAction(() =>
        {
            if (!_outObserver.IsDisposed)
                _outObserver.OnNext(item);
        });
    }

    public void OnErrorResume(Exception error) => _outObserver.OnErrorResume(error);

    public void OnCompleted(Result complete) => _outObserver.OnCompleted(complete);

    public void Dispose() => _outObserver.Dispose(false);

    // A new listener gets only values that are pushed after it subscribed, not older ones that still wait to be sent.
    protected override IDisposable SubscribeCore(Observer<T> observer)
    {
        var since = _pushed;
        return _outObserver.Where(item => item.Number > since).Select(item => item.Value).Subscribe(observer.Wrap());
    }
}
