namespace Engine;

/// <summary>
/// Plays an animation that is written in a template: a window that grows into place, a hand that points. An object may have several.
/// </summary>
public sealed class TweenPlayer : Component
{
    private readonly TweenSlot _slot = new();
    private List<Track>? _tracks;

    /// <summary>Seconds before the movement begins.</summary>
    public double Delay { get; set; }

    /// <summary>How often the movement is played; 0 repeats for ever.</summary>
    public int Turns { get; set; } = 1;

    /// <summary>Whether every second turn runs backwards.</summary>
    public bool Returns { get; set; }

    public bool IsPlaying => _slot.IsBusy;

    /// <summary>Plays the movement from its start. The task completes when the movement ends, however that happens.</summary>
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

    /// <summary>Stops the movement, and leaves everything as it is at that moment.</summary>
    public void Stop() => _slot.Kill();

    /// <summary>Jumps to the movement's end.</summary>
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
