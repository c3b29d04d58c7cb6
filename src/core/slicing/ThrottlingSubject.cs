using R3;

namespace Verdanth;

/// <summary>
/// A subject whose values reach their listeners in later slices of the frame's spare time, one by one and in order.
/// For events that come in bursts and whose listeners do visible work. Ends arrive at once.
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

    // What was pushed before a listener came is not for it, though it may still be on its way.
    protected override IDisposable SubscribeCore(Observer<T> observer)
    {
        var since = _pushed;
        return _outObserver.Where(item => item.Number > since).Select(item => item.Value).Subscribe(observer.Wrap());
    }
}
