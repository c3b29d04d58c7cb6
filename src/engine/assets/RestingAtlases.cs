namespace Engine;

/// <summary>
/// Saves the memory of atlases that stay loaded but are out of sight for long: their pages give up their pixels when nothing has drawn them
/// for a while. No frame is drawn without them: a page that is not back in time holds the frame up.
/// </summary>
public sealed class RestingAtlases : RuntimePart
{
    private const double SliceSeconds = 0.004;

    // In the order in which their pages come back.
    private readonly List<string> _atlases = [];
    private readonly HashSet<string> _allowed = [];

    private static RestingAtlases Current => Runtime.Part<RestingAtlases>();

    /// <summary>From now on the atlas's idle pages may rest, or no longer.</summary>
    public static void Allow(string atlas, bool mayRest)
    {
        Current.Watch(atlas);
        if (mayRest)
            Current._allowed.Add(atlas);
        else if (Current._allowed.Remove(atlas))
            Expect(atlas);
    }

    /// <summary>The atlas may be drawn soon: its pages come back within the next frames, and stay for a while.</summary>
    public static void Expect(string atlas)
    {
        Current.Watch(atlas);
        foreach (var page in PagesOf(atlas))
            page.Rest?.Expect();
    }

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Posted, Advance);

    private static Texture[] PagesOf(string atlas) => AssetStore.Current.LoadedAtlas(atlas)?.Pages ?? [];

    private void Watch(string atlas)
    {
        if (!_atlases.Contains(atlas))
            _atlases.Add(atlas);
    }

    private void Advance()
    {
        var until = GameClock.WorkTime + SliceSeconds;
        foreach (var atlas in _atlases)
        foreach (var page in PagesOf(atlas))
        {
            if (page.Rest is not { } rest)
                continue;
            while (GameClock.WorkTime < until && rest.UploadStrip()) { }
            if (_allowed.Contains(atlas))
                rest.LeaveIfIdle();
        }
    }
}
