namespace Engine;

/// <summary>A component that shows one sprite at a time, in the world or on a canvas.</summary>
public interface IShowsSprite
{
    Sprite? Sprite { get; set; }
}

/// <summary>
/// Shows pictures one after another, with the component of its object that shows a sprite. `FlipBooks` drives all of them.
/// </summary>
public sealed class FlipBook : Component
{
    private IShowsSprite? _target;
    private IReadOnlyList<Sprite?> _pictures = [];
    private double _next;
    private int _index,
        _turnsLeft;

    // True while the next picture is still being loaded, and the one before it stays.
    private bool _isLate;

    /// <summary>Seconds that each picture is shown.</summary>
    public double Interval = 0.1;

    /// <summary>How often all pictures are shown; 0 repeats for ever.</summary>
    public int Turns;

    public bool StartsAnywhere;

    /// <summary>Whether the book shows the same picture as others with the same interval, as for soldiers that walk in step.</summary>
    public bool KeepsStep;

    /// <summary>How many pictures a book that `KeepsStep` is ahead of others with the same interval.</summary>
    public int StepsAhead;

    /// <summary>Raised when all pictures have been shown `Turns` times.</summary>
    public Signal Ended { get; } = new();

    public bool IsPaused { get; set; }

    public IReadOnlyList<Sprite?> Pictures => _pictures;

    /// <summary>The book's index in the list of `FlipBooks`; -1 while it is not active.</summary>
    internal int Place { get; set; } = -1;

    /// <summary>
    /// Shows a list of pictures from its first one on. If it is the same list as before, it goes on where it is, unless `anew` is set.
    /// </summary>
    public void Show(IReadOnlyList<Sprite?> pictures, bool anew = false)
    {
        if (ReferenceEquals(pictures, _pictures) && !anew)
            return;
        _pictures = pictures;
        _turnsLeft = Turns;
        _index = StartsAnywhere && pictures.Count > 0 ? Chance.Below(pictures.Count) : 0;
        // The first picture lasts for a random time, so that a crowd that begins together does not move alike.
        _next = GameClock.Time + (StartsAnywhere ? Chance.Unit() * Interval : Interval);
        FallIntoStep();
        if (Place >= 0)
            FlipBooks.Current.SetDue(this, _next);
        Present();
    }

    /// <summary>Shows the picture with this index until the next one is due. An index beyond the end stands for the last picture.</summary>
    public void TurnTo(int index)
    {
        index = Math.Min(index, _pictures.Count - 1);
        if (index < 0 || index == _index)
            return;
        _index = index;
        Present();
    }

    protected internal override void OnActivated()
    {
        _target = Find<IShowsSprite>();
        _next = GameClock.Time + Interval;
        FallIntoStep();
        Present();
        FlipBooks.Current.Add(this, _next);
    }

    protected internal override void OnDeactivated() => FlipBooks.Current.Remove(this);

    /// <summary>Shows nothing until the next `Show`, for an object that goes back to its pool.</summary>
    public void Close()
    {
        (_pictures, _isLate) = ([], false);
        _target?.Sprite = null;
    }

    private void FallIntoStep()
    {
        if (!KeepsStep || _pictures.Count == 0)
            return;
        var steps = (long)(GameClock.Time / Interval);
        _index = (int)((steps + StepsAhead) % _pictures.Count);
        _next = (steps + 1) * Interval;
    }

    internal void Advance(double time)
    {
        // A book that is paused still changes to its present picture once that is loaded.
        if (IsPaused && _isLate)
            Present();
        if (IsPaused || _pictures.Count == 0)
            return;
        var steps = (int)((time - _next) / Math.Max(Interval, 0.001)) + 1;
        _next += steps * Math.Max(Interval, 0.001);
        FlipBooks.Current.SetDue(this, _next);
        _index += steps;
        if (_index >= _pictures.Count)
        {
            if (Turns > 0)
                _turnsLeft -= _index / _pictures.Count;
            if (Turns > 0 && _turnsLeft <= 0)
            {
                _index = _pictures.Count - 1;
                IsPaused = true;
                Present();
                Ended.Raise();
                return;
            }
            _index %= _pictures.Count;
        }
        Present();
    }

    private void Present()
    {
        if (_target is null || _index >= _pictures.Count)
            return;
        var picture = _pictures[_index];
        // The previous picture stays until the next one is loaded, in the size in which it will be drawn.
        _isLate =
            picture?.Texture.Source is { } page
            && _target.Sprite is { IsThere: true } last
            && !PictureRoom.Current.MustBeWhole
            && page.IsComingAfter(last.Texture.Source);
        if (!_isLate)
            _target.Sprite = picture;
        // A paused book is otherwise called again only when `_next` has come, so it asks for the next frame while its picture is being
        // loaded.
        if (IsPaused && Place >= 0)
            FlipBooks.Current.SetDue(this, _isLate ? GameClock.Time : _next);
    }
}
