using Engine;
using R3;

namespace Verdanth;

public static class AsyncHandleExtension
{
    /// <summary>The asset as its one value; a failed or abandoned load ends without one.</summary>
    public static Observable<T> AsObservable<T>(this Asset<T> handle)
        where T : class =>
        Observable.Create<T, Asset<T>>(
            handle,
            static async (observer, handle, _) =>
            {
                try
                {
                    if (await handle is { } asset)
                        observer.OnNext(asset);
                }
                catch (OperationCanceledException) { }
                observer.OnCompleted();
            }
        );
}
