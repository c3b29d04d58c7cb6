namespace Engine;

/// <summary>
/// Brings the pixels of an atlas's page when something needs them, and lets them go when memory is short. The texture and its sprites stay
/// the same objects meanwhile.
/// </summary>
internal sealed class PageSource(Texture page, Func<PixelBuffer> read, Action arrived)
{
    private Task<PixelBuffer>? _reading;
    private int _row;

    /// <summary>What it takes when it is there, with its smaller copies.</summary>
    public long Bytes { get; } = page.Bytes;

    public bool IsThere { get; private set; }

    /// <summary>It was asked for and has not come yet.</summary>
    public bool IsComing { get; private set; }

    /// <summary>Something is drawn without it.</summary>
    public bool IsMissed { get; set; }

    /// <summary>It does not leave while its atlas is loaded, however short memory is.</summary>
    public bool Stays { get; set; }

    /// <summary>Its atlas is no longer loaded.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>When something last drew or expected it.</summary>
    public double NeededAt { get; private set; } = GameClock.RealTime;

    /// <summary>The page stays for a while; when it is away, it comes within the next frames.</summary>
    public void Expect()
    {
        NeededAt = GameClock.RealTime;
        if (IsThere || IsComing || HasEnded)
            return;
        IsComing = true;
        PictureRoom.Current.Fetch(this);
    }

    /// <summary>The page is about to be drawn. What it still lacks is fetched inside the call where nothing may be missing.</summary>
    public void Use()
    {
        NeededAt = GameClock.RealTime;
        if (IsThere || HasEnded)
            return;
        Expect();
        if (!PictureRoom.Current.MustBeWhole)
        {
            PictureRoom.Current.Hurry(this);
            return;
        }
        StartReading();
        Task.WaitAny(_reading!);
        while (UploadStrip()) { }
    }

    public void StartReading()
    {
        // It may have come whole since it was asked for.
        if (_reading is not null || IsThere)
            return;
        var host = Runtime.Current.Host;
        _reading = AssetStore.Aside(
            "a page",
            () =>
            {
                var pixels = read();
                host.MakeRoom(page);
                return pixels;
            }
        );
    }

    /// <summary>False when there was nothing to upload.</summary>
    public bool UploadStrip()
    {
        if (_reading is not { IsCompleted: true } reading)
            return false;
        if (reading.Exception is { } error)
        {
            Log.Error($"A page of an atlas stays empty: {error.GetBaseException().Message}");
            Arrive();
            return false;
        }
        _row = Upload(reading.Result, _row);
        if (_row < page.Height)
            return true;
        reading.Result.Dispose();
        arrived();
        Arrive();
        return true;
    }

    public void Leave()
    {
        page.Dispose();
        IsThere = false;
    }

    public void End()
    {
        HasEnded = true;
        _reading?.ContinueWith(
            reading =>
            {
                reading.Result.Dispose();
                FrameLoop.Post(page.Dispose);
            },
            TaskContinuationOptions.OnlyOnRanToCompletion
        );
        _reading = null;
    }

    // Whoever waits for it sees it in the next frame: however long it has taken, it is not the idlest now.
    private void Arrive()
    {
        (IsThere, IsComing, IsMissed, _reading, _row) = (true, false, false, null, 0);
        NeededAt = GameClock.RealTime;
    }

    // A small piece of the page, from that row on. Answers the row after it.
    private int Upload(PixelBuffer pixels, int row)
    {
        const int stripRows = 64;
        var rows = Math.Min(stripRows, page.Height - row);
        page.Set(0, row, page.Width, rows, pixels.Bytes.Slice(row * page.Width * 4, rows * page.Width * 4));
        return row + rows;
    }
}
