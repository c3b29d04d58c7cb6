using System.Collections.Concurrent;
using System.Text;

namespace Engine;

/// <summary>
/// Loads ahead what the game's previous start has asked for, as listed in `file`. Other threads read these assets while the main thread
/// still opens the window; their pictures are loaded after that. A request for such an asset takes what has been read, or waits for it.
/// Without the file the start is only slower.
/// </summary>
internal sealed class AssetsAhead
{
    private const string Page = "Page";
    private const string LargePage = "LargePage";

    private readonly string _file;
    private readonly News _news;
    private readonly List<string> _asked = [];
    private readonly List<PageSource> _needed = [];
    private readonly Dictionary<string, Reading> _known = [];
    private readonly ConcurrentQueue<Reading> _next = [];

    // The pages to load ahead. Their atlases are kept until the start is over.
    private readonly List<(string Atlas, int Page, bool IsLarge)> _pages = [];
    private readonly List<AssetEntry> _atlases = [];

    public AssetsAhead(string file, IReadOnlyList<AssetLoader> loaders, News news)
    {
        (_file, _news) = (file, news);
        foreach (var line in LastList(file))
        {
            if (line.Split('\t') is not [var kind, var name])
                continue;
            if (kind is Page or LargePage)
            {
                if (name.Split(' ') is [var atlas, var number] && int.TryParse(number, out var page))
                    _pages.Add((atlas, page, kind == LargePage));
            }
            else if (loaders.FirstOrDefault(one => one.Type.Name == kind) is { } loader)
            {
                var reading = new Reading(loader, name);
                if (_known.TryAdd(line, reading))
                    _next.Enqueue(reading);
            }
        }
        // The other processors are left to threads that the game waits for.
        for (var thread = 0; thread < Math.Clamp(Environment.ProcessorCount / 2, 1, 4); thread++)
            Task.Run(ReadNext);
    }

    /// <summary>Returns what was or is being read of this asset; null when the caller has to read it.</summary>
    public Task<object?>? Take(AssetLoader loader, string name)
    {
        var line = $"{loader.Type.Name}\t{name}";
        _asked.Add(line);
        return _known.Remove(line, out var reading) && !reading.TryClaim() ? reading.Result : null;
    }

    /// <summary>Notes a page that something needs for the first time, for the next start's list.</summary>
    public void Note(PageSource page) => _needed.Add(page);

    /// <summary>Starts to load the pictures that the game's previous start needed. The window must be open.</summary>
    public void ExpectPictures(AssetStore store)
    {
        if (_pages.Count == 0 || !store.Draws)
            return;
        foreach (var (name, page, isLarge) in _pages)
        {
            if (!store.Has(typeof(Atlas), name))
                continue;
            var entry = store.Request(typeof(Atlas), name);
            _atlases.Add(entry);
            store.Force(entry);
            if (entry.Value is Atlas atlas && page < atlas.Pages.Length)
                atlas.Pages[page].Source?.FetchAhead(isLarge);
        }
        _pages.Clear();
    }

    /// <summary>Ends the game's start, and saves the list of what was loaded in it.</summary>
    public void End(AssetStore store)
    {
        _next.Clear();
        _atlases.ForEach(store.Release);
        // Pages that were unloaded before anything was drawn with them are left out.
        var seen = _needed.Where(static page => page.IsThere || page.WasUsed);
        _asked.AddRange(seen.Select(static page => $"{(page.WasLarge ? LargePage : Page)}\t{page.Name}"));
        var list = Encoding.UTF8.GetBytes(string.Join('\n', _asked));
        Task.Run(() => Files.Save(_file, list, toDisk: false));
    }

    private static string[] LastList(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllLines(file) : [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    private void ReadNext()
    {
        while (_next.TryDequeue(out var reading))
            if (reading.TryClaim())
            {
                reading.Read();
                _news.Tell();
            }
    }

    private sealed class Reading(AssetLoader loader, string name)
    {
        private readonly TaskCompletionSource<object?> _source = new();
        private int _isTaken;

        public Task<object?> Result => _source.Task;

        /// <summary>True for the first caller, who then has to read the asset.</summary>
        public bool TryClaim() => Interlocked.Exchange(ref _isTaken, 1) == 0;

        public void Read()
        {
            try
            {
                _source.SetResult(loader.Read(name));
            }
            // The exception is passed to the code that requests the asset. Reading it here keeps it out of the log if no code does.
            catch (Exception e)
            {
                _source.SetException(e);
                _ = _source.Task.Exception;
            }
        }
    }
}
