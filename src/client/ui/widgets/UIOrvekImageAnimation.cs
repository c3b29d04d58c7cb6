using Engine;

namespace Verdanth;

/// <summary>
/// Shows pictures one after another on the picture of its object, from the first one at each showing. While it rests, the object is hidden.
/// </summary>
public sealed class UIOrvekImageAnimation : Component
{
    private const int UsualInterval = 500;

    private List<Sprite> _sprites = [];

    /// <summary>For each picture; 0 for half a second.</summary>
    private int _intervalMilliSec;

    /// <summary>Without it the last picture stays.</summary>
    private bool _loop;

    /// <summary>Off for one that waits until it is called.</summary>
    private bool _playStart = true;

    public void Play()
    {
        if (Owner.Active)
            Begin();
        else
            Owner.Active = true;
    }

    public void Pause() => Owner.Active = false;

    protected override void OnCreated()
    {
        if (!_playStart)
            Pause();
    }

    protected override void OnActivated() => Begin();

    private void Begin()
    {
        var book = Find<FlipBook>() ?? Owner.Add<FlipBook>();
        (book.Interval, book.Turns, book.IsPaused) = (
            (_intervalMilliSec > 0 ? _intervalMilliSec : UsualInterval) / 1000.0,
            _loop ? 0 : 1,
            false
        );
        book.Show(_sprites, anew: true);
    }
}
