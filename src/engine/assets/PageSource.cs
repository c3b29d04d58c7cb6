using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// Brings the pixels of an atlas's page when something needs them, and lets them go when memory is short. The texture and its sprites stay
/// the same objects meanwhile.
/// </summary>
internal sealed class PageSource(Atlas atlas, int number, Texture page, Func<IEnumerable<PixelRows>> read, Action arrived)
{
    // Takes a graphics card's driver some tenths of a millisecond.
    private const int PieceBytes = 1 << 19;

    // So long after something has drawn the page at its full size, that is still likely to be needed.
    private const double Patience = 5;

    // So little comes as soon in its full size, and is never seen without it at first.
    private const int QuickBytes = 1 << 20;

    private readonly ConcurrentQueue<PixelRows> _rows = [];
    private Task? _reading;
    private double _largeAt = double.NegativeInfinity;
    private bool _isSmall,
        _staysHalved;
    private volatile bool _hasEnded;
    private bool _wasNeeded;

    /// <summary>Its atlas, and its number there.</summary>
    public string Name { get; } = $"{atlas.Name} {number}";

    /// <summary>What it takes when it is there, with its smaller copies.</summary>
    public long Bytes => page.Bytes;

    /// <summary>What it takes at the moment, also on its way.</summary>
    public long Taken => (page.Handle == 0 ? 0 : page.Bytes) + (page.ComingHandle == 0 ? 0 : page.FullSizeBytes);

    /// <summary>It is so little that several come in the time of another.</summary>
    public bool IsQuick => page.FullSizeBytes <= QuickBytes;

    /// <summary>Only its smaller copies are there.</summary>
    public bool IsHalved => page.IsHalved;

    /// <summary>Something has drawn it at its full size since it was loaded.</summary>
    public bool WasLarge { get; private set; }

    public bool IsThere { get; private set; }

    /// <summary>It was asked for and has not come yet.</summary>
    public bool IsComing { get; private set; }

    /// <summary>Something has been drawn with it, or would have been.</summary>
    public bool WasUsed { get; private set; }

    /// <summary>It was fetched for somebody who has yet to ask for it.</summary>
    public bool IsAhead => !_wasNeeded && AssetStore.Current.Ahead is not null;

    /// <summary>Something is drawn without it.</summary>
    public bool IsMissed { get; set; }

    /// <summary>It does not leave while its atlas is loaded, however short memory is.</summary>
    public bool Stays { get; set; }

    /// <summary>Its atlas is no longer loaded.</summary>
    public bool HasEnded
    {
        get => _hasEnded;
        private set => _hasEnded = value;
    }

    /// <summary>When something last drew or expected it.</summary>
    public double NeededAt { get; private set; } = GameClock.RealTime;

    /// <summary>The page stays for a while; when it is away, it comes within the next frames.</summary>
    public void Expect()
    {
        Need();
        Fetch();
    }

    /// <summary>The page comes within the next frames, though nobody needs it yet.</summary>
    /// <param name="isLarge">It will be drawn at its full size.</param>
    public void FetchAhead(bool isLarge)
    {
        _isSmall = !isLarge;
        Fetch();
    }

    private void Fetch()
    {
        if (IsThere || IsComing || HasEnded)
            return;
        IsComing = true;
        PictureRoom.Current.Fetch(this);
    }

    /// <summary>The page is about to be drawn. What it still lacks is fetched inside the call where nothing may be missing.</summary>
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

    /// <summary>The page is about to be drawn at its full size. Where that is missing, a smaller copy stands in for it for some frames.</summary>
    public void UseFullSize()
    {
        if (atlas.IsPassed)
            return;
        (WasLarge, _largeAt) = (true, GameClock.RealTime);
        if (!IsThere || !IsHalved || HasEnded || _staysHalved)
            return;
        if (!IsComing)
        {
            IsComing = true;
            PictureRoom.Current.Fetch(this);
        }
        if (PictureRoom.Current.MustBeWhole)
            Finish();
    }

    /// <summary>Is to be drawn in the place of something from another page, and as large. True while it has yet to come for that.</summary>
    public bool IsComingAfter(PageSource? last)
    {
        var isLarge = last is { IsLarge: true } && last != this;
        if (isLarge)
            UseFullSize();
        if (!IsThere)
            Expect();
        return !IsThere || isLarge && IsComing;
    }

    private bool IsLarge => _largeAt + Patience >= GameClock.RealTime;

    /// <summary>What was drawn then is still in view, as part of a picture.</summary>
    public void UseAgain(double then)
    {
        Use();
        if (_largeAt >= then)
            _largeAt = GameClock.RealTime;
    }

    /// <summary>Its full size has not been drawn for so long, though other pictures have. One that failed to arrive has no size at all.</summary>
    public bool MayHalve(double lastNeed, double patience) =>
        page.IsWhole && !IsHalved && !IsComing && _largeAt + patience < lastNeed && Runtime.Current.Host.MayHalve(page);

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
        // In a hurry it is read twice only if the last start did without its full size.
        var isSmall = atlas.IsPassed || !IsLarge && (_isSmall || !PictureRoom.Current.MustBeWhole);
        return isSmall && !IsQuick && Runtime.Current.Host.MayHalve(page) ? PageSizes.Smaller : PageSizes.All;
    }

    /// <summary>Brings the pixels to the graphics card from another thread, or leaves them for `TakeRows` where that cannot be.</summary>
    public void StartReading()
    {
        // It may have come whole since it was asked for.
        if (_reading is null && IsComing)
            _reading = Read();
    }

    private Task Read()
    {
        var host = Runtime.Current.Host;
        var sizes = NextSizes();
        if (sizes == PageSizes.All)
            _largeAt = Math.Max(_largeAt, GameClock.RealTime);
        return AssetStore.Aside(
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

    // All that is left for the main thread is to hand them over.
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

    /// <summary>Takes the page a small step further; false when there was nothing to do.</summary>
    public bool TakeRows()
    {
        // Asked first: the last rows come just before the end.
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
        _staysHalved = IsThere && IsHalved;
        page.Touch();
        (IsThere, IsComing, IsMissed, _reading) = (true, false, false, null);
        return false;
    }

    public void Leave()
    {
        page.Dispose();
        (IsThere, _staysHalved) = (false, false);
    }

    /// <summary>The texture goes too, as soon as no other thread is at work on it.</summary>
    public void End()
    {
        HasEnded = true;
        if (_reading is null)
        {
            page.Dispose();
            return;
        }
        // In the next run's window its number means another texture.
        var loop = Runtime.Current.Loop;
        _reading.ContinueWith(_ => loop.Post(page.Dispose), TaskScheduler.Default);
        _reading = null;
    }
}
