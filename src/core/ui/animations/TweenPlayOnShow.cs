using Engine;

namespace Verdanth;

/// <summary>Plays the movement on its object each time that it is shown, unless the game is behind.</summary>
public sealed class TweenPlayOnShow : Component
{
    // What is dropped stands where it would have ended.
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
