namespace Engine;

/// <summary>
/// A movement that stands in a template and is played as a whole: a window that swells into place, a hand that points. An object may carry
/// several.
/// </summary>
public sealed class TweenPlayer : Component
{
    private readonly TweenSlot _slot = new();
    private List<Track>? _tracks;

    /// <summary>Seconds before it begins to move.</summary>
    public double Delay { get; set; }

    /// <summary>0 repeats for ever.</summary>
    public int Turns { get; set; } = 1;

    /// <summary>Each second turn runs backwards.</summary>
    public bool Returns { get; set; }

    public bool IsPlaying => _slot.IsBusy;

    /// <summary>From the start. Ends with the movement, however that ends.</summary>
    public Task Play()
    {
        var (time, length) = (0.0, (double)(_tracks is { Count: > 0 } tracks ? tracks.Max(track => track.Length) : 0));
        return _slot
            .Start(() => Tween.Double(Use, () => time, value => Show(time = value), length, length))
            .From(0)
            .Ease(Ease.Linear)
            .SeenOn(Owner.Rect?.Canvas)
            .Delay(Delay)
            .Repeat(length > 0 ? Turns : 1, Returns)
            .Ended;
    }

    /// <summary>Everything stays where it is.</summary>
    public void Stop() => _slot.Kill();

    /// <summary>Shows the end at once.</summary>
    public void Finish() => _slot.Complete();

    /// <summary>Ends the movement and shows its start.</summary>
    public void Rewind()
    {
        Stop();
        Show(0);
    }

    private void Show(double time)
    {
        for (var i = 0; i < _tracks?.Count; i++)
            _tracks[i].Show(Owner, (float)time);
    }
}
