using Engine;

namespace Verdanth;

/// <summary>Plays the tween on its object each time the object is shown, unless the game is too slow.</summary>
public sealed class TweenPlayOnShow : Component
{
    // A tween that is dropped because the game is slow jumps to its end.
    private static readonly CancelableThrottler<TweenPlayer> Throttler = new(
        static tween => tween.Play().Forget(),
        ECancelTolerance.TweenAnimation,
        static tween => tween.Finish()
    );

    protected override void OnActivated()
    {
        if (Find<TweenPlayer>() is { } tween)
            Throttler.Enqueue(tween).EndWith(Use);
    }
}
