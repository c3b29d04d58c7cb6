namespace Engine;

/// <summary>
/// Limits the memory that the pages of all atlases take. They are loaded a few at a time when something needs them. When they take too
/// much, those that were not drawn for longest are unloaded.
/// </summary>
internal sealed class PictureRoom : RuntimePart
{
    // When the loaded pages take more bytes than this, idle ones are unloaded sooner.
    private const long MostBytes = 92 << 20;

    // Seconds after which a page that nothing needs may be unloaded, once all pages take more than `MostBytes`. Towards `FarTooManyBytes`,
    // they shrink to `LeastIdleSeconds`.
    private const double IdleSeconds = 5;
    private const double LeastIdleSeconds = 0.15;
    private const long FarTooManyBytes = 106 << 20;

    // The most pages that are unloaded in one frame while all of them take more than `FarTooManyBytes`: when the camera flies, each frame
    // loads several. Otherwise one page a frame is unloaded.
    private const int MostUnloaded = 5;

    // Seconds after which a page that is no longer drawn at full size keeps only its smaller mip levels; at most `LeastFullSizeSeconds`
    // while all pages take more than `MostBytes`.
    private const double FullSizeSeconds = 5;
    private const double LeastFullSizeSeconds = 1;

    // The bytes that the city and the map around it take. Above that, a page is unloaded when nothing has needed it for `LongIdleSeconds`.
    private const long FewBytes = 56 << 20;
    private const double LongIdleSeconds = 12;

    // With a graphics card, pages may take this many times as many bytes, since all of them keep their full size there.
    private const int CardFactor = 4;

    // Seconds of each frame in which pages may be sent to the graphics card.
    private const double SliceSeconds = 0.004;

    // The share of a frame's length in which pages may be sent to the graphics card, where that is longer than `SliceSeconds`. So pictures
    // don't load much more slowly where frames are slow.
    private const double SliceShare = 0.1;

    // The number of pages that are read at the same time. More would slow down the game's other threads.
    private const int MostReading = 3;
    private const int MostReadingInAHurry = 4;

    // The number of small pages (`PageSource.IsQuick`) that are read at the same time, besides the others.
    private const int MostQuick = 6;

    // Seconds after the last page was loaded or unloaded, until the scene is taken to be complete.
    private const double SettlingSeconds = 2;

    private readonly List<PageSource> _pages = [];
    private readonly List<PageSource> _coming = [];
    private double? _settledAt;
    private bool _isStartOver;
    private double _lastNeed;
    private long _missedAt = -1;

    // Bytes that all pages took in the last frame, with those still being loaded. With a graphics card, they are divided by `CardFactor`.
    private long _taken;

    public static PictureRoom Current => Runtime.Part<PictureRoom>();

    /// <summary>
    /// Whether a frame waits for missing pictures: while the player waits anyway, and in tests. Otherwise they appear some frames later.
    /// </summary>
    public bool MustBeWhole => AssetStore.Current is { IsHurried: true, IsUnseen: false } || Runtime.Current.Options.HeldClock;

    /// <summary>Whether something in view is drawn without its picture.</summary>
    public bool IsMissingAny => _missedAt >= 0 && GameClock.Frame <= _missedAt + 1;

    /// <summary>Whether requested pages are still being loaded. Those that are only loaded ahead don't count.</summary>
    public bool IsAnyComing => _coming.Exists(static page => !page.IsAhead);

    /// <summary>When a page was last loaded, as `GameClock.RealTime`.</summary>
    public double CameAt { get; private set; } = double.NegativeInfinity;

    /// <summary>Counts how often a page, or only its full size, was unloaded in this run.</summary>
    public int Gone { get; private set; }

    public void Add(PageSource page) => _pages.Add(page);

    public void Remove(PageSource page)
    {
        page.End();
        _pages.Remove(page);
        _coming.Remove(page);
    }

    /// <summary>Queues the page after those requested earlier, and before those that are only loaded ahead.</summary>
    public void Fetch(PageSource page)
    {
        var ahead = page.IsAhead ? -1 : _coming.FindIndex(static one => one.IsAhead);
        _coming.Insert(ahead < 0 ? _coming.Count : ahead, page);
    }

    /// <summary>
    /// Moves a page that is missing in this frame's drawing to the front of the queue, behind other pages that are missing in a drawing.
    /// </summary>
    public void Hurry(PageSource page)
    {
        _missedAt = GameClock.Frame;
        if (page.IsMissed)
            return;
        page.IsMissed = true;
        _coming.Remove(page);
        _coming.Insert(_coming.TakeWhile(static one => one.IsMissed).Count(), page);
    }

    /// <summary>Moves the pages requested in this frame to the front of the queue. False when all of them are loaded.</summary>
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

    // Freeing memory takes time, so only a few pages are unloaded in a frame.
    private void MakeRoom()
    {
        // Idle time is measured up to the last time that any page was needed, not up to now: while nothing is drawn anew, the pages in view
        // are not used either.
        var lastNeed = _lastNeed;
        var most = _taken > FarTooManyBytes ? MostUnloaded : 1;
        for (var left = 0; left < most && LetOneLeave(lastNeed); left++) { }
        if (!_isStartOver && _settledAt < GameClock.RealTime)
        {
            // Only once after the start: later, a renderer in software would need the memory again for its next whole picture, which takes
            // 20 to 45 ms.
            Task.Run(Device.ReturnSpareMemory);
            _isStartOver = true;
        }
    }

    // Unloads one idle page, and the full size of another. False when there was neither.
    private bool LetOneLeave(double lastNeed)
    {
        var taken = 0L;
        var room = Math.Clamp((FarTooManyBytes - _taken) / (double)(FarTooManyBytes - MostBytes), 0, 1);
        var patience = _taken > MostBytes ? Math.Max(IdleSeconds * room * room, LeastIdleSeconds) : LongIdleSeconds;
        var largePatience = _taken > MostBytes ? Math.Min(patience, LeastFullSizeSeconds) : FullSizeSeconds;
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
        _taken = Runtime.Current.Host.IsSoftware ? taken : taken / CardFactor;
        var isIdle = idlest is not null && idlest != large && idlest.NeededAt + patience < lastNeed;
        if (large is not null)
        {
            // Unloading the full size does no harm: when it is needed again, a smaller mip level is drawn until it is loaded.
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
