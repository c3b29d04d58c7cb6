namespace Verdanth;

/// <summary>Plays the tween on its object each time the object is shown, unless the game is too slow.</summary>
public sealed class TweenPlayOnShow : Component
{
    private static readonly CancelableThrottler<TweenPlayOnShow> Throttler = new(
        static shown => shown.Find<TweenPlayer>()?.Play().Forget(),
        ECancelTolerance.TweenAnimation,
        static shown => shown.ShowEnd()
    );

    /// <summary>
    /// Whether the object shows the tween's start from its first frame on. Otherwise it may be seen for a frame as its template has it. Not
    /// for effects that end invisible, since a slow game shows only the tween's end then.
    /// </summary>
    public bool BeginsAtOnce;

    protected override void OnActivated()
    {
        if (BeginsAtOnce)
            Find<TweenPlayer>()?.Rewind();
        Throttler.Enqueue(this).EndWith(Use);
    }

    // Called when the tween is not played because the game is slow. Only a tween that has begun can jump to its end.
    private void ShowEnd()
    {
        if (!BeginsAtOnce || Find<TweenPlayer>() is not { } tween)
            return;
        tween.Play().Forget();
        tween.Finish();
    }
}
