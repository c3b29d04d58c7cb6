namespace Engine;

/// <summary>Something that shows one sprite at a time: in the world or on a canvas.</summary>
public interface IShowsSprite
{
    Sprite? Sprite { get; set; }
}

/// <summary>Shows pictures one after another on whatever its object shows sprites with. One shared walk drives all of them.</summary>
public sealed class FlipBook : Component
{
    private IShowsSprite? _target;
    private IReadOnlyList<Sprite?> _pictures = [];
    private double _next;
    private int _index,
        _turnsLeft;

    // The picture whose turn it is has yet to come.
    private bool _isLate;

    /// <summary>Seconds that each picture is shown.</summary>
    public double Interval = 0.1;

    /// <summary>0 repeats for ever.</summary>
    public int Turns;

    public bool StartsAnywhere;

    /// <summary>All such books of one interval show the same picture at any time: soldiers in step.</summary>
    public bool KeepsStep;

    /// <summary>By so many pictures it is ahead of the others that keep step.</summary>
    public int StepsAhead;

    /// <summary>Raised when the last turn is over.</summary>
    public Signal Ended { get; } = new();

    public bool IsPaused { get; set; }

    public IReadOnlyList<Sprite?> Pictures => _pictures;

    /// <summary>Where `FlipBooks` lists it; -1 while it is not active.</summary>
    internal int Place { get; set; } = -1;

    /// <summary>Begins a book; the same one goes on where it is unless told to begin anew.</summary>
    public void Show(IReadOnlyList<Sprite?> pictures, bool anew = false)
    {
        if (ReferenceEquals(pictures, _pictures) && !anew)
            return;
        _pictures = pictures;
        _turnsLeft = Turns;
        _index = StartsAnywhere && pictures.Count > 0 ? Chance.Below(pictures.Count) : 0;
        // Crowds that begin together still do not step together.
        _next = GameClock.Time + (StartsAnywhere ? Chance.Unit() * Interval : Interval);
        FallIntoStep();
        if (Place >= 0)
            FlipBooks.Current.SetDue(this, _next);
        Present();
    }

    /// <summary>Shows this one of its pictures, or the last one, until the next is due.</summary>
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

    /// <summary>Shows nothing until the next book begins: for whoever goes back to a pool.</summary>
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
        // Also who stands still gets the pose in which he does.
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
        // The last one stays for as long as the next one is on its way, in the size in which it will be drawn.
        _isLate =
            picture?.Texture.Source is { } page
            && _target.Sprite is { IsThere: true } last
            && !PictureRoom.Current.MustBeWhole
            && page.IsComingAfter(last.Texture.Source);
        if (!_isLate)
            _target.Sprite = picture;
        // Who stands still may have no other turn for long.
        if (IsPaused && Place >= 0)
            FlipBooks.Current.SetDue(this, _isLate ? GameClock.Time : _next);
    }
}
