using System.Runtime.ExceptionServices;

namespace Engine;

/// <summary>
/// Loads and keeps the assets of one run. Each is loaded once and shared, with counted references; the main thread does its part in a small
/// slice of each frame.
/// </summary>
internal sealed class AssetStore : RuntimePart
{
    private const double UsualSliceSeconds = 0.002;
    private const double HurriedSliceSeconds = 0.03;

    private static readonly Task<object?> NothingToRead = Task.FromResult<object?>(null);

    private readonly List<AssetLoader> _loaders = [];
    private readonly Dictionary<(AssetLoader Loader, string Name), AssetEntry> _entries = [];
    private readonly List<AssetEntry> _loading = [];
    private readonly List<AssetEntry> _unused = [];
    private readonly List<(List<PageSource> Missing, IAssetWait Wait)> _withoutPictures = [];
    private Runtime _runtime = null!;
    private TemplateFiles _files = null!;
    private AtlasLoader _atlases = null!;
    private ContentWatch? _watch;
    private int _search;

    public static AssetStore Current => Runtime.Part<AssetStore>();

    public ContentIndex Index { get; private set; } = null!;
    public string Folder => _runtime.Options.ContentFolder;
    public bool Draws => _runtime.Host.Draws;
    public Signal<string> Refreshed { get; } = new();
    public bool IsHurried { get; set; }

    public bool IsUnseen { get; set; }

    /// <summary>Loads ahead what the game's previous start has asked for; null once the game has started.</summary>
    public AssetsAhead? Ahead { get; private set; }

    /// <summary>The time that loading may take in each frame.</summary>
    public double SliceSeconds => IsHurried ? HurriedSliceSeconds : UsualSliceSeconds;

    public IEnumerable<Atlas> Atlases => _entries.Values.Select(static entry => entry.Value).OfType<Atlas>();

    protected internal override void Begin(Runtime runtime)
    {
        _runtime = runtime;
        Index = ContentIndex.Open(Folder);
        _files = new TemplateFiles(this);
        _atlases = new AtlasLoader(this);
        _loaders.AddRange([
            new FileLoader(this),
            _atlases,
            new SpriteLoader(_atlases),
            new TemplateLoader(_files),
            new SettingsLoader(_files),
            new SceneLoader(_files),
        ]);
        if (runtime.Options.WatchContent)
            _watch = new ContentWatch(this);
        runtime.At(FrameStep.Posted, Advance);
        runtime.At(FrameStep.Destroy, FreeUnused);
    }

    protected internal override void End()
    {
        _watch?.Dispose();
        foreach (var entry in _entries.Values.ToArray())
            Free(entry);
        _entries.Clear();
        _loading.Clear();
    }

    /// <summary>Begins to load ahead everything that the game's previous start has asked for, as listed in `file`.</summary>
    public void BeginStart(string file) => Ahead = new AssetsAhead(file, _loaders, _runtime.Loop.News);

    public void EndStart()
    {
        Ahead?.End(this);
        Ahead = null;
    }

    public Atlas? LoadedAtlas(string name) => _entries.GetValueOrDefault((_atlases, name))?.Value as Atlas;

    public bool Has(Type? type, string address) =>
        type is null ? _loaders.Any(loader => loader.Find(address) is not null) : NameOf(type, address) is not null;

    /// <summary>Returns the asset's one name, whichever of its addresses is given; null when there is no such asset.</summary>
    public string? NameOf(Type type, string address) => LoaderOf(type)?.Find(address);

    /// <summary>
    /// Adds a reference to the asset, and starts to load the asset if nothing has yet. With `atOnce` the file is read on this thread, since
    /// the caller waits for it anyway.
    /// </summary>
    public AssetEntry Request(Type type, string address, bool atOnce = false)
    {
        var loader = LoaderOf(type) ?? throw new InvalidOperationException($"Nothing can load a {type.Name}");
        var name = loader.Find(address);
        if (!_entries.TryGetValue((loader, name ?? address), out var entry))
        {
            entry = new AssetEntry(loader, name ?? address);
            _entries.Add((loader, entry.Name), entry);
            _loading.Add(entry);
            if (name is null)
                Fail(entry, $"There is no {TextValues.Name(type)} '{address}'");
            else
            {
                entry.ReadingSince = GameClock.Frame;
                entry.Reading = loader.Reads ? Ahead?.Take(loader, name) ?? Read(loader, name, atOnce) : NothingToRead;
            }
        }
        entry.References++;
        return entry;
    }

    /// <summary>Gives one reference back.</summary>
    public void Release(AssetEntry entry)
    {
        entry.References--;
        if (entry.References == 0)
            _unused.Add(entry);
    }

    /// <summary>
    /// Tells `wait` when the asset has been loaded or has failed, but never inside this call. With `withPictures`, `wait` is told only when
    /// the asset's pictures are loaded, too.
    /// </summary>
    public void WhenOver(AssetEntry entry, IAssetWait wait, bool withPictures)
    {
        if (!entry.IsOver)
            entry.Waiting.Add((wait, withPictures));
        else if (withPictures && ExpectPictures(entry) is { } missing)
            _withoutPictures.Add((missing, wait));
        else
            Tell(wait);
    }

    public bool CancelAwaited()
    {
        var isAny = false;
        foreach (var entry in _loading)
        foreach (var (wait, _) in entry.Waiting)
            isAny |= wait.CancelAwaited();
        foreach (var (_, wait) in _withoutPictures)
            isAny |= wait.CancelAwaited();
        return isAny;
    }

    /// <summary>
    /// Loads the pictures of an asset that is about to be drawn, or keeps them loaded. Returns the missing ones, or null when all are
    /// there.
    /// </summary>
    public List<PageSource>? ExpectPictures(AssetEntry entry)
    {
        if (!Draws)
            return null;
        List<PageSource>? missing = null;
        _search++;
        Look(entry);
        return missing;

        void Look(AssetEntry one)
        {
            // Templates may refer to one another in a circle.
            if (one.LastSearch == _search)
                return;
            one.LastSearch = _search;
            if (one.Value is Sprite sprite)
            {
                var atlas = (Atlas)one.Required[0].Entry.Value!;
                if (one == entry || !atlas.ComesLate)
                    Expect(sprite.Texture);
                return;
            }
            foreach (var page in (one.Value as Atlas)?.Pages ?? [])
                Expect(page);
            foreach (var (other, _) in one.Required)
                Look(other);
        }

        void Expect(Texture? page)
        {
            if (page?.Source is not { } source)
                return;
            source.Expect();
            if (!source.IsThere)
                (missing ??= []).Add(source);
        }
    }

    /// <summary>Finishes the load inside this call.</summary>
    public void Force(AssetEntry entry)
    {
        while (!entry.IsOver)
        {
            if (entry.Reading is { } reading)
                Task.WaitAny(reading);
            Step(entry, force: true);
        }
    }

    /// <summary>Updates loaded assets in place after files have changed. `paths` are relative to the cooked content.</summary>
    public void Refresh(IReadOnlyCollection<string> paths)
    {
        Index = ContentIndex.Open(Folder);
        // Files that were read ahead may have changed since, so those not requested yet are dropped.
        EndStart();
        var changed = paths.Select(path => Path.Combine(Folder, path)).ToHashSet();
        _files.Forget(changed);
        foreach (var entry in _entries.Values.Where(entry => entry is { IsOver: true, Value: not null }).ToArray())
        {
            try
            {
                entry.Loader.Refresh(entry, changed);
            }
            catch (Exception e)
            {
                Log.Error($"{entry} stays as it was: {e.Message}");
            }
        }
        Canvases.Current.RedrawAll();
        foreach (var path in paths)
            Refreshed.Raise(path);
    }

    private AssetLoader? LoaderOf(Type type)
    {
        foreach (var loader in _loaders)
            if (loader.Type.IsAssignableFrom(type))
                return loader;
        return null;
    }

    private static Task<object?> Read(AssetLoader loader, string name, bool atOnce)
    {
        if (!atOnce)
            return ReadInBackground(name, () => loader.Read(name));
        try
        {
            return Task.FromResult(loader.Read(name));
        }
        catch (Exception e)
        {
            return Task.FromException<object?>(e);
        }
    }

    /// <summary>Reads on another thread. With a held clock, as in tests, the next frame waits for it.</summary>
    public static Task<T> ReadInBackground<T>(string name, Func<T> read)
    {
        var announced = FrameLoop.Background(name);
        var reading = Task.Run(read);
        // Frames wait until `announced` is disposed, and must then find the task completed.
        reading.ContinueWith(
            static (reading, token) =>
            {
                _ = reading.Exception;
                ((IDisposable)token!).Dispose();
            },
            announced,
            TaskContinuationOptions.ExecuteSynchronously
        );
        return reading;
    }

    private void Advance()
    {
        Ahead?.ExpectPictures(this);
        for (var i = 0; i < _withoutPictures.Count; i++)
        {
            var (missing, wait) = _withoutPictures[i];
            missing.RemoveAll(static page => page.IsThere || page.HasEnded);
            // `Expect` keeps the pages from being unloaded while others still load, and requests unloaded ones again.
            foreach (var page in missing)
                page.Expect();
            if (missing.Count > 0)
                continue;
            _withoutPictures.RemoveAt(i--);
            Tell(wait);
        }
        var started = _loading.Count > 0 ? GameClock.WorkTime : 0;
        for (var progress = true; progress && _loading.Count > 0; )
        {
            progress = false;
            for (var i = 0; i < _loading.Count; i++)
            {
                var entry = _loading[i];
                while (Step(entry, force: false))
                {
                    progress = true;
                    if (GameClock.WorkTime - started > SliceSeconds)
                        return;
                }
                if (entry.IsOver)
                    i--;
            }
        }
    }

    // Takes a load one step further; false when it has to wait, or is over.
    private bool Step(AssetEntry entry, bool force)
    {
        if (entry.IsOver)
            return false;
        try
        {
            if (entry.Reading is { } reading)
            {
                // With a held clock, as in tests, no file is there in the frame that asked for it, however fast the disk. So every run is
                // the same.
                if (!reading.IsCompleted || !force && _runtime.Options.HeldClock && entry.ReadingSince == GameClock.Frame)
                    return false;
                entry.Reading = null;
                if (reading.Exception is { } error)
                    ExceptionDispatchInfo.Throw(error.InnerException ?? error);
                entry.Source = reading.Result;
            }
            if (!entry.HasRequired)
            {
                entry.HasRequired = true;
                entry.Loader.Require(entry);
            }
            foreach (var (other, first) in entry.Required)
            {
                if (!first)
                    continue;
                if (force)
                    Force(other);
                else if (!other.IsOver)
                    return false;
            }
            if (!entry.Loader.Finish(entry))
                return true;
            Over(entry);
        }
        catch (Exception e)
        {
            Fail(entry, e is ContentException or IOException or InvalidDataException ? e.Message : e.ToString());
        }
        return true;
    }

    private void Fail(AssetEntry entry, string cause)
    {
        Log.Error($"{entry} was not loaded: {cause}");
        entry.Value = null;
        // The entry of a failed load is removed, so that the next request tries again. Code that already refers to the entry keeps it.
        _entries.Remove((entry.Loader, entry.Name));
        Over(entry);
    }

    private void Over(AssetEntry entry)
    {
        entry.IsOver = true;
        entry.Source = null;
        _loading.Remove(entry);
        foreach (var (wait, withPictures) in entry.Waiting)
            WhenOver(entry, wait, withPictures);
        entry.Waiting.Clear();
    }

    private void Tell(IAssetWait wait) => _runtime.Loop.Context.Post(static wait => ((IAssetWait)wait!).End(), wait);

    private void FreeUnused()
    {
        // Freeing an asset may release others, which are then added to the list.
        for (var i = 0; i < _unused.Count; i++)
        {
            var entry = _unused[i];
            if (entry.References > 0 || entry.IsFreed)
                continue;
            if (_entries.GetValueOrDefault((entry.Loader, entry.Name)) == entry)
                _entries.Remove((entry.Loader, entry.Name));
            Free(entry);
        }
        _unused.Clear();
    }

    private void Free(AssetEntry entry)
    {
        entry.IsFreed = true;
        _loading.Remove(entry);
        try
        {
            entry.Loader.Free(entry);
        }
        catch (Exception e)
        {
            Log.Exception(e, entry.ToString());
        }
        entry.Value = null;
        foreach (var (other, _) in entry.Required)
            Release(other);
        entry.Required.Clear();
    }
}
