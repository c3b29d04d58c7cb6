namespace Verdanth;

/// <summary>Shows sprites one after another in its object's picture. The object is hidden while the animation is paused.</summary>
public sealed class UIOrvekImageAnimation : Component
{
    private const int DefaultIntervalMilliSec = 500;

    private List<Sprite> _sprites = [];

    // Milliseconds that each sprite is shown; 0 means half a second.
    private int _intervalMilliSec;

    // Whether the animation repeats. Otherwise the last sprite stays.
    private bool _loop;

    // Whether the animation starts when the object is created. Otherwise the object is hidden until `Play` is called.
    private bool _playStart = true;

    // Whether the animation starts again each time the object is shown.
    private bool _playOnEnable = true;

    public void Play()
    {
        Owner.Active = true;
        Begin();
    }

    public void Pause() => Owner.Active = false;

    protected override void OnCreated()
    {
        if (_playStart)
            Begin();
        else
            Pause();
    }

    protected override void OnActivated()
    {
        if (_playOnEnable)
            Begin();
    }

    private void Begin()
    {
        if (_sprites.Count == 0)
        {
            Pause();
            return;
        }
        var book = Find<FlipBook>() ?? Owner.Add<FlipBook>();
        (book.Interval, book.Turns, book.IsPaused) = (
            (_intervalMilliSec > 0 ? _intervalMilliSec : DefaultIntervalMilliSec) / 1000.0,
            _loop ? 0 : 1,
            false
        );
        book.Show(_sprites, anew: true);
    }
}
