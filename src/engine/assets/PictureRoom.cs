namespace Engine;

/// <summary>
/// Keeps the pictures of all loaded atlases within bounds. Their pages come one after the other when something needs them; once they take too
/// much room, those that nothing has drawn for longest go again.
/// </summary>
internal sealed class PictureRoom : RuntimePart
{
    private const long MostBytes = 92 << 20;

    // A page that nothing has needed for so long may leave; the more is there, the sooner.
    private const double Patience = 5;
    private const double LeastPatience = 0.15;
    private const long FarTooManyBytes = 106 << 20;

    // So many go in a frame while there are far too many: a flight brings several in each.
    private const int MostLeaving = 5;

    // So long after something has drawn a page at its full size, that is still likely to be needed; while there are too many, at most so long.
    private const double LargePatience = 5;
    private const double LeastLargePatience = 1;

    // What the city and the map around it take. Anything beyond that leaves too once nothing has needed it for long.
    private const long FewBytes = 56 << 20;
    private const double LongPatience = 12;

    // With a graphics card no page is kept in a smaller size: so many times as much is needed, and there is room for it.
    private const int RoomOfCard = 4;

    // Of each frame, and where frames are slow, of its time, or pictures would take many times as long there.
    private const double SliceSeconds = 0.004;
    private const double SliceShare = 0.1;

    // More at once would hold up the game's other threads.
    private const int MostReading = 3;
    private const int MostReadingInAHurry = 4;

    // So many quick pages do not wait for the others.
    private const int MostQuick = 6;

    // So long after the last page has come or gone, the next scene is drawn as it will be for a while.
    private const double SettlingSeconds = 2;

    private readonly List<PageSource> _pages = [];
    private readonly List<PageSource> _coming = [];
    private double? _settledAt;
    private bool _isStartOver;
    private double _lastNeed;
    private long _missedAt = -1;

    // By all pages, in the last frame, with those that are on their way; with a graphics card a share of it.
    private long _taken;

    public static PictureRoom Current => Runtime.Part<PictureRoom>();

    /// <summary>A frame that lacks a picture waits for it: while the player waits anyway, and in tests. Else it comes some frames late.</summary>
    public bool MustBeWhole => AssetStore.Current is { IsHurried: true, IsUnseen: false } || Runtime.Current.Options.HeldClock;

    /// <summary>Something in view is drawn without its picture.</summary>
    public bool IsMissingAny => _missedAt >= 0 && GameClock.Frame <= _missedAt + 1;

    /// <summary>Some that were asked for have yet to come. Those that only the last start needed do not count.</summary>
    public bool IsAnyComing => _coming.Exists(static page => !page.IsAhead);

    /// <summary>When a page has last come.</summary>
    public double CameAt { get; private set; } = double.NegativeInfinity;

    /// <summary>How many pages have left or grown small, in this run.</summary>
    public int Gone { get; private set; }

    public void Add(PageSource page) => _pages.Add(page);

    public void Remove(PageSource page)
    {
        page.End();
        _pages.Remove(page);
        _coming.Remove(page);
    }

    /// <summary>The page will be there soon after those that were asked for earlier, and before those that nobody has asked for yet.</summary>
    public void Fetch(PageSource page)
    {
        var ahead = page.IsAhead ? -1 : _coming.FindIndex(static one => one.IsAhead);
        _coming.Insert(ahead < 0 ? _coming.Count : ahead, page);
    }

    /// <summary>The page is missed already, and comes before those that are only expected.</summary>
    public void Hurry(PageSource page)
    {
        _missedAt = GameClock.Frame;
        if (page.IsMissed)
            return;
        page.IsMissed = true;
        _coming.Remove(page);
        _coming.Insert(_coming.TakeWhile(static one => one.IsMissed).Count(), page);
    }

    /// <summary>Those that were asked for in this frame come first. False when all of them can be drawn.</summary>
    public bool HurryExpected()
    {
        var first = 0;
        for (var i = 0; i < _coming.Count; i++)
        {
            var page = _coming[i];
            if (page.IsThere || page.NeededAt != GameClock.RealTime)
                continue;
            _coming.RemoveAt(i);
            _coming.Insert(first++, page);
        }
        return first > 0;
    }

    protected internal override void Begin(Runtime runtime)
    {
        runtime.At(FrameStep.Posted, TakeIn);
        runtime.At(FrameStep.Destroy, MakeRoom);
    }

    private void TakeIn()
    {
        if (_coming.Count == 0)
            return;
        var store = AssetStore.Current;
        var until = GameClock.WorkTime + Math.Max(Math.Max(SliceSeconds, GameClock.RealDelta * SliceShare), store.SliceSeconds);
        var most = store.IsHurried ? MostReadingInAHurry : MostReading;
        var (usual, quick) = (0, 0);
        for (var i = 0; i < _coming.Count; i++)
        {
            var page = _coming[i];
            var isNext = page.IsQuick ? quick++ < MostQuick : usual++ < most;
            if (!isNext)
                continue;
            page.StartReading();
            while (GameClock.WorkTime < until && page.TakeRows()) { }
        }
        if (_coming.RemoveAll(static page => !page.IsComing) == 0)
            return;
        CameAt = GameClock.RealTime;
        _settledAt = CameAt + SettlingSeconds;
    }

    // Giving memory back takes a moment, so that only a few go in a frame.
    private void MakeRoom()
    {
        // Taken once for the frame: what the last picture has shown is in view, however long ago that was.
        var lastNeed = _lastNeed;
        var most = _taken > FarTooManyBytes ? MostLeaving : 1;
        for (var left = 0; left < most && LetOneLeave(lastNeed); left++) { }
        if (!_isStartOver && _settledAt < GameClock.RealTime)
        {
            // Only what the start leaves behind: later a renderer in software would fetch it all anew for its next whole picture, in 20 to 45 ms.
            Task.Run(Device.ReturnSpareMemory);
            _isStartOver = true;
        }
    }

    // One page of each kind. False when all may stay.
    private bool LetOneLeave(double lastNeed)
    {
        var taken = 0L;
        var room = Math.Clamp((FarTooManyBytes - _taken) / (double)(FarTooManyBytes - MostBytes), 0, 1);
        var patience = _taken > MostBytes ? Math.Max(Patience * room * room, LeastPatience) : LongPatience;
        var largePatience = _taken > MostBytes ? Math.Min(patience, LeastLargePatience) : LargePatience;
        PageSource? idlest = null,
            large = null;
        foreach (var page in _pages)
        {
            taken += page.Taken;
            if (!page.IsThere)
                continue;
            _lastNeed = Math.Max(_lastNeed, page.NeededAt);
            if (large is null && page.MayHalve(lastNeed, largePatience))
                large = page;
            if (!page.Stays && !page.IsAhead && !page.IsComing && (idlest is null || page.NeededAt < idlest.NeededAt))
                idlest = page;
        }
        _taken = Runtime.Current.Host.IsSoftware ? taken : taken / RoomOfCard;
        var isIdle = idlest is not null && idlest != large && idlest.NeededAt + patience < lastNeed;
        if (large is not null)
        {
            // Nobody will miss it: a smaller copy stands in until the full size is back.
            large.Halve();
            TellGone();
        }
        isIdle &= _taken > FewBytes;
        if (isIdle)
        {
            idlest!.Leave();
            TellGone();
        }
        return isIdle || large is not null;
    }

    private void TellGone()
    {
        Gone++;
        _settledAt = GameClock.RealTime + SettlingSeconds;
    }
}
