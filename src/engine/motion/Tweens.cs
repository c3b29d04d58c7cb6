namespace Engine;

/// <summary>Drives all tweens of a run.</summary>
public sealed class Tweens : RuntimePart
{
    private readonly List<Tween> _running = [];

    internal static Tweens Current => Runtime.Part<Tweens>();

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Motion, Advance);

    internal void Add(Tween tween) => _running.Add(tween);

    public static void KillAllBut(params string[] ids) => KillWhere(tween => tween.Id is null || !ids.Contains(tween.Id));

    private static void KillWhere(Predicate<Tween> condition)
    {
        foreach (var tween in Current._running.FindAll(condition))
            tween.Kill();
    }

    private void Advance()
    {
        // Tweens that start meanwhile are added at the end, and wait for the next frame.
        var count = _running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = _running[i];
            try
            {
                tween.Advance();
            }
            catch (Exception e)
            {
                Log.Exception(e, "tween");
                tween.Kill();
            }
        }
        if (count > 0)
            _running.RemoveAll(static tween => tween.IsOver);
    }
}

/// <summary>Holds one tween at a time: starting another one ends the old one.</summary>
public sealed class TweenSlot
{
    private Tween? _tween;

    public bool IsBusy => _tween is { IsOver: false };

    /// <summary>Ends the old tween before making the new one, which thus begins with the value that the old one has left.</summary>
    public T Start<T>(Func<T> make)
        where T : Tween
    {
        Kill();
        var tween = make();
        _tween = tween;
        return tween;
    }

    public void Kill()
    {
        var old = _tween;
        _tween = null;
        old?.Kill();
    }

    /// <summary>Jumps to the tween's end.</summary>
    public void Complete()
    {
        var old = _tween;
        _tween = null;
        old?.Complete();
    }
}
