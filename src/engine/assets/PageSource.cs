using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// Loads an atlas's page when something needs its pixels, and unloads it when memory is short. The texture and its sprites stay the same
/// objects meanwhile.
/// </summary>
internal sealed class PageSource(Atlas atlas, int number, Texture page, Func<IEnumerable<PixelRows>> read, Action arrived)
{
    // The bytes that are sent to the graphics card at a time. That takes its driver some tenths of a millisecond.
    private const int PieceBytes = 1 << 19;

    // Seconds for which a page that was drawn at full size is assumed to be drawn so again.
    private const double FullSizeSeconds = 5;

    // Pages up to this size are always loaded in full: their smaller mip levels alone would take as long.
    private const int QuickBytes = 1 << 20;

    private readonly ConcurrentQueue<PixelRows> _rows = [];
    private Task? _reading;
    private double _drawnLargeAt = double.NegativeInfinity;
    private bool _isExpectedSmall,
        _hasFullSizeFailed;
    private volatile bool _hasEnded;
    private bool _wasNeeded;

    /// <summary>The atlas's name and the page's number.</summary>
    public string Name { get; } = $"{atlas.Name} {number}";

    /// <summary>Bytes that the page takes when it is loaded, with its smaller mip levels.</summary>
    public long Bytes => page.Bytes;

    /// <summary>Bytes that the page takes now, with what is still being loaded.</summary>
    public long Taken => (page.Handle == 0 ? 0 : page.Bytes) + (page.ComingHandle == 0 ? 0 : page.FullSizeBytes);

    /// <summary>Whether the page is so small that several are loaded in the time of a usual one.</summary>
    public bool IsQuick => page.FullSizeBytes <= QuickBytes;

    /// <summary>Whether only the smaller mip levels are loaded.</summary>
    public bool IsHalved => page.IsHalved;

    /// <summary>Whether anything has drawn the page at full size yet.</summary>
    public bool WasLarge { get; private set; }

    public bool IsThere { get; private set; }

    /// <summary>Whether the page, or its full size, was requested and is not loaded yet.</summary>
    public bool IsComing { get; private set; }

    /// <summary>Whether anything was drawn with the page, or would have been, had it been loaded.</summary>
    public bool WasUsed { get; private set; }

    /// <summary>Whether the page is only loaded ahead during the game's start: nothing has needed it yet.</summary>
    public bool IsAhead => !_wasNeeded && AssetStore.Current.Ahead is not null;

    /// <summary>Whether something is drawn without the page, because it is not loaded.</summary>
    public bool IsMissed { get; set; }

    /// <summary>Keeps the page loaded as long as its atlas, however short memory is. Only its full size may still be unloaded.</summary>
    public bool Stays { get; set; }

    /// <summary>True once the atlas is no longer loaded, or has new pages because its file has changed.</summary>
    public bool HasEnded
    {
        get => _hasEnded;
        private set => _hasEnded = value;
    }

    /// <summary>When something last drew or expected the page, as `GameClock.RealTime`.</summary>
    public double NeededAt { get; private set; } = GameClock.RealTime;

    /// <summary>Keeps the page loaded for a while. If it is not loaded, it will be within the next frames.</summary>
    public void Expect()
    {
        Need();
        Fetch();
    }

    /// <summary>Loads the page within the next frames, though nothing needs it yet.</summary>
    /// <param name="isLarge">It will be drawn at its full size.</param>
    public void FetchAhead(bool isLarge)
    {
        _isExpectedSmall = !isLarge;
        Fetch();
    }

    private void Fetch()
    {
        if (IsThere || IsComing || HasEnded)
            return;
        IsComing = true;
        PictureRoom.Current.Fetch(this);
    }

    /// <summary>
    /// Must be called before the page is drawn. A missing page is loaded soon afterwards, or before this method returns if no frame may be
    /// shown without it.
    /// </summary>
    public void Use()
    {
        Need();
        WasUsed = true;
        if (IsThere || HasEnded)
            return;
        Expect();
        if (!PictureRoom.Current.MustBeWhole)
        {
            PictureRoom.Current.Hurry(this);
            return;
        }
        Finish();
    }

    /// <summary>To be called when the page is about to be drawn at full size. Until that is loaded, a smaller mip level is drawn.</summary>
    public void UseFullSize()
    {
        if (atlas.IsPassed)
            return;
        (WasLarge, _drawnLargeAt) = (true, GameClock.RealTime);
        if (!IsThere || !IsHalved || HasEnded || _hasFullSizeFailed)
            return;
        if (!IsComing)
        {
            IsComing = true;
            PictureRoom.Current.Fetch(this);
        }
        if (PictureRoom.Current.MustBeWhole)
            Finish();
    }

    /// <summary>
    /// Loads this page for a sprite that will replace one from the page `last`: at full size, if `last` was drawn at full size. True while
    /// the page is not loaded yet.
    /// </summary>
    public bool IsComingAfter(PageSource? last)
    {
        var isLarge = last is { IsLarge: true } && last != this;
        if (isLarge)
            UseFullSize();
        if (!IsThere)
            Expect();
        return !IsThere || isLarge && IsComing;
    }

    private bool IsLarge => _drawnLargeAt + FullSizeSeconds >= GameClock.RealTime;

    /// <summary>Keeps the page loaded because a kept image that was drawn with it at the time `then` is still in view.</summary>
    public void UseAgain(double then)
    {
        Use();
        if (_drawnLargeAt >= then)
            _drawnLargeAt = GameClock.RealTime;
    }

    /// <summary>
    /// Whether the full size can be unloaded: it was last drawn more than `patience` seconds before `lastNeed`, when any page was last
    /// needed. False also for a page that has no pixels because its load failed.
    /// </summary>
    public bool MayHalve(double lastNeed, double patience) =>
        page.IsWhole && !IsHalved && !IsComing && _drawnLargeAt + patience < lastNeed && Runtime.Current.Host.MayHalve(page);

    public void Halve() => Runtime.Current.Host.Halve(page);

    private void Finish()
    {
        StartReading();
        Task.WaitAny(_reading!);
        while (TakeRows()) { }
    }

    private PageSizes NextSizes()
    {
        if (IsThere)
            return PageSizes.Full;
        // Where frames must be complete, all mip levels are read at once, except for pages of which the game's previous start needed only
        // the smaller ones.
        var isSmall = atlas.IsPassed || !IsLarge && (_isExpectedSmall || !PictureRoom.Current.MustBeWhole);
        return isSmall && !IsQuick && Runtime.Current.Host.MayHalve(page) ? PageSizes.Smaller : PageSizes.All;
    }

    /// <summary>
    /// Starts to read the page on another thread. That thread also sends the page to the graphics card, or queues its rows for `TakeRows`
    /// where only the main thread can send them.
    /// </summary>
    public void StartReading()
    {
        // The page may have been loaded completely since it was requested.
        if (_reading is null && IsComing)
            _reading = Read();
    }

    private Task Read()
    {
        var host = Runtime.Current.Host;
        var sizes = NextSizes();
        if (sizes == PageSizes.All)
            _drawnLargeAt = Math.Max(_drawnLargeAt, GameClock.RealTime);
        return AssetStore.ReadInBackground(
            "a page",
            () =>
            {
                foreach (var rows in read())
                {
                    if (HasEnded || host.SetRowsAside(page, rows, sizes) || sizes == PageSizes.Full)
                        rows.Dispose();
                    else
                        QueueWithCopies(rows);
                }
                return true;
            }
        );
    }

    // Makes the smaller mip levels here, so that the main thread only has to send them.
    private void QueueWithCopies(PixelRows rows)
    {
        var copies = new List<PixelRows> { rows };
        while (copies.Count <= page.SmallerCopies && copies[^1].Count > 1)
            copies.Add(copies[^1].Halve());
        foreach (var copy in copies)
            _rows.Enqueue(copy);
    }

    private void Need()
    {
        NeededAt = GameClock.RealTime;
        if (_wasNeeded)
            return;
        _wasNeeded = true;
        AssetStore.Current.Ahead?.Note(this);
    }

    /// <summary>Sends the next rows to the graphics card, or ends the load after the last. False when no rows were waiting.</summary>
    public bool TakeRows()
    {
        // Read before the queue: the last rows are queued just before the task ends.
        var hasEnded = _reading is { IsCompleted: true };
        if (_rows.TryPeek(out var rows))
        {
            var count = Math.Min(Math.Max(PieceBytes / (rows.Width * 4), 1), rows.Count - rows.Sent);
            Runtime.Current.Host.SetRows(page, rows, rows.Sent, count);
            rows.Sent += count;
            if (rows.Sent == rows.Count && _rows.TryDequeue(out _))
                rows.Dispose();
            return true;
        }
        if (!hasEnded)
            return false;
        if (_reading!.Exception is { } error)
            Log.Error($"A page of an atlas stays {(IsThere ? "small" : "empty")}: {error.GetBaseException().Message}");
        else if (!IsThere)
            arrived();
        else
            Runtime.Current.Host.EndHalved(page);
        _hasFullSizeFailed = IsThere && IsHalved;
        page.Touch();
        (IsThere, IsComing, IsMissed, _reading) = (true, false, false, null);
        return false;
    }

    public void Leave()
    {
        page.Dispose();
        (IsThere, _hasFullSizeFailed) = (false, false);
    }

    /// <summary>Frees the texture once no other thread works on it. Called when the atlas is unloaded or its file has changed.</summary>
    public void End()
    {
        HasEnded = true;
        if (_reading is null)
        {
            page.Dispose();
            return;
        }
        // Posted to this run's loop: in the window of the next run, the texture's handle would mean another texture.
        var loop = Runtime.Current.Loop;
        _reading.ContinueWith(_ => loop.Post(page.Dispose), TaskScheduler.Default);
        _reading = null;
    }
}
