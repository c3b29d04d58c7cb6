namespace Engine;

/// <summary>
/// Plays animations by name: keyed tracks over members of the objects around it. One at a time; for a movement without a name see
/// TweenPlayer.
/// </summary>
public sealed class ClipPlayer : Component
{
    private readonly TweenSlot _slot = new();
    private Map<string, List<Track>>? _clips;
    private List<string>? _loops;

    /// <summary>
    /// With the clip's name, when it begins and when it has been shown to its end. One that repeats ends with its first turn.
    /// </summary>
    public Signal<string> Started { get; } = new();
    public Signal<string> Ended { get; } = new();

    /// <summary>The clip that runs; null when none does.</summary>
    public string? Playing => _slot.IsBusy ? _playing : null;
    private string? _playing;

    public bool Has(string name) => _clips?.ContainsKey(name) == true;

    /// <summary>In seconds; 0 for a clip that is not there.</summary>
    public double Length(string name) => _clips?.Get(name) is { Count: > 0 } tracks ? tracks.Max(track => track.Length) : 0;

    /// <summary>Ends when the clip does, or is stopped, or another one begins; at once when there is no such clip.</summary>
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

    /// <summary>Everything stays where it is.</summary>
    public void Stop() => _slot.Kill();

    /// <summary>Shows the end at once.</summary>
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
                // A listener may have begun another one, and a clip without length would repeat for ever within a frame.
                if (!_slot.IsBusy && length > 0 && _loops?.Contains(name) == true)
                    Run(name, again: true);
            });
    }
}
