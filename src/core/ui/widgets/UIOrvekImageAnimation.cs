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

    /// <summary>Off for one that does not begin anew each time it is shown.</summary>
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
            (_intervalMilliSec > 0 ? _intervalMilliSec : UsualInterval) / 1000.0,
            _loop ? 0 : 1,
            false
        );
        book.Show(_sprites, anew: true);
    }
}
