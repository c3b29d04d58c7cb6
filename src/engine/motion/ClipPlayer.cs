namespace Engine;

/// <summary>
/// Plays named animations, one at a time. Each consists of tracks, which change members of this object or of others in its template. For a
/// movement without a name, see `TweenPlayer`.
/// </summary>
public sealed class ClipPlayer : Component
{
    private readonly TweenSlot _slot = new();
    private Map<string, List<Track>>? _clips;
    private List<string>? _loops;

    /// <summary>Raised with the clip's name when it begins to play.</summary>
    public Signal<string> Started { get; } = new();

    /// <summary>Raised with the clip's name when it was played to its end. For a clip that repeats, that is after its first turn.</summary>
    public Signal<string> Ended { get; } = new();

    /// <summary>The clip that is playing; null when none is.</summary>
    public string? Playing => _slot.IsBusy ? _playing : null;
    private string? _playing;

    public bool Has(string name) => _clips?.ContainsKey(name) == true;

    /// <summary>Returns the clip's length in seconds; 0 when there is no such clip.</summary>
    public double Length(string name) => _clips?.Get(name) is { Count: > 0 } tracks ? tracks.Max(track => track.Length) : 0;

    /// <summary>
    /// Plays a clip. The task completes when the clip ends, is stopped, or another one begins; at once when there is no such clip.
    /// </summary>
    public Task Play(string name)
    {
        Stop();
        if (!Has(name))
            return Task.CompletedTask;
        _playing = name;
        var tween = Run(name);
        Started.Raise(name);
        return tween.Ended;
    }

    /// <summary>Stops the clip, and leaves everything as it is at that moment.</summary>
    public void Stop() => _slot.Kill();

    /// <summary>Jumps to the clip's end.</summary>
    public void Finish() => _slot.Complete();

    /// <summary>Shows one moment of a clip, without playing it.</summary>
    public void Show(string name, double time)
    {
        if (_clips?.Get(name) is not { } tracks)
            return;
        foreach (var track in tracks)
            track.Show(Owner, (float)time);
    }

    private Tween<double> Run(string name, bool again = false)
    {
        var (time, length) = (0.0, Length(name));
        return _slot
            .Start(() => Tween.Double(Use, () => time, value => Show(name, time = value), length, length))
            .From(0)
            .Ease(Ease.Linear)
            .SeenOn(Owner.Rect?.Canvas)
            .OnEnd(() =>
            {
                if (!again)
                    Ended.Raise(name);
                // A listener may have begun another clip, and one without length would begin anew in every frame.
                if (!_slot.IsBusy && length > 0 && _loops?.Contains(name) == true)
                    Run(name, again: true);
            });
    }
}
