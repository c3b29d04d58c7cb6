/*
 * Binds two subscriptions to one slot, a second apart, each of which reports its own end in the
 * label. The first ends when the second is bound, the second when `using` disposes the slot as the
 * method is left.
 */
using R3;

namespace Verdanth;

/// <summary>Shows that binding an `AutoDisposable` anew ends what it held before.</summary>
public sealed class AutoDisposableExample : Component
{
    protected override void OnFirstFrame() => Run(SequentialBind);

    private async Task SequentialBind(CancellationToken token)
    {
        using var slot = new AutoDisposable();
        slot.Bind(Subscribe(1));
        await Wait.Seconds(1, token);
        slot.Bind(Subscribe(2));
        await Wait.Seconds(2, token);
    }

    private IDisposable Subscribe(int number) => Disposable.Create(() => Find<Label>().SetTextSafe($"Subscription {number} has ended."));
}
