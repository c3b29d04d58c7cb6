namespace Engine;

/// A movement that stands in a template and is played as a whole: a window that swells into place, a hand that points. An object may carry several.
public sealed class TweenPlayer : Component
{
    private readonly TweenSlot _slot = new();
    private List<Track>? _tracks;

    /// Seconds before it begins to move.
    public double Delay { get; set; }

    /// 0 repeats for ever.
    public int Turns { get; set; } = 1;

    /// Each second turn runs backwards.
    public bool Returns { get; set; }

    public bool IsPlaying => _slot.IsBusy;

    /// From the start. Ends with the movement, however that ends.
    public Task Play()
    {
        var (time, length) = (0.0, (double)(_tracks is { Count: > 0 } tracks ? tracks.Max(track => track.Length) : 0));
        return _slot.Start(() => Tween.Double(Use, () => time, value => Show(time = value), length, length))
            .From(0).Ease(Ease.Linear).Delay(Delay).Repeat(length > 0 ? Turns : 1, Returns).Ended;
    }

    /// Everything stays where it is.
    public void Stop() => _slot.Kill();

    /// Shows the end at once.
    public void Finish() => _slot.Complete();

    /// Ends the movement and shows its start.
    public void Rewind()
    {
        Stop();
        Show(0);
    }

    private void Show(double time) => _tracks?.ForEach(track => track.Show(Owner, (float)time));
}
