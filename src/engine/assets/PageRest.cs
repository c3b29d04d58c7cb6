namespace Engine;

/// <summary>
/// Lets a page of an atlas give up its pixels and fetches them again. The texture and its sprites stay the same objects meanwhile.
/// </summary>
internal sealed class PageRest(Texture page, Func<PixelBuffer> read)
{
    // A page that was once missed in a frame waits longer, or every second look at it would hold up another.
    private const double UsualPatience = 10,
        LongPatience = 300;

    private double _patience = UsualPatience;
    private double _neededAt = GameClock.RealTime;
    private bool _isAway;
    private Task<PixelBuffer>? _reading;
    private int _row;

    public void LeaveIfIdle()
    {
        if (_isAway || GameClock.RealTime < _neededAt + _patience)
            return;
        page.Dispose();
        AssetStore.Current.TidySoon();
        _isAway = true;
    }

    /// <summary>The page stays for a while; when it is away, its pixels are read in the background.</summary>
    public void Expect()
    {
        _neededAt = GameClock.RealTime;
        if (_isAway)
            _reading ??= Task.Run(read);
    }

    /// <summary>The page is about to be drawn: what it still lacks is fetched inside the call.</summary>
    public void Use()
    {
        if (_isAway && _reading is null)
            _patience = LongPatience;
        Expect();
        if (_reading is null)
            return;
        Task.WaitAny(_reading);
        while (UploadStrip()) { }
    }

    /// <summary>False when there was nothing to upload.</summary>
    public bool UploadStrip()
    {
        if (_reading is not { IsCompleted: true } reading)
            return false;
        if (reading.Exception is { } error)
        {
            Log.Error($"A page of an atlas stays empty: {error.GetBaseException().Message}");
            (_isAway, _reading) = (false, null);
            return false;
        }
        _row = AtlasLoader.UploadStrip(page, reading.Result, _row);
        if (_row < page.Height)
            return true;
        reading.Result.Dispose();
        (_isAway, _reading, _row) = (false, null, 0);
        return true;
    }
}
