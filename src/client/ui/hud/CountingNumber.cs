namespace Verdanth;

/// <summary>Lets an amount on the screen run to its new value.</summary>
internal sealed class CountingNumber(double seconds)
{
    private readonly TweenSlot _run = new();

    public bool IsRunning => _run.IsBusy;

    public void Run(Lifetime until, long from, long to, Action<long> show) =>
        _run.Start(() => Tween.Double(until, static () => 0, part => show(from + (long)((to - from) * part)), 1, seconds))
            .OnEnd(() => show(to));

    public void Stop() => _run.Kill();
}
