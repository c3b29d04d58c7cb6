using System.Collections.Concurrent;
using System.Text;

namespace Engine;

/// <summary>
/// Reads what the last start has asked for, in its order, on other threads while the main one still opens the window, and then fetches its
/// pictures. Whoever asks for something of it finds it there, or under way. The file keeps the list; the start is the same without it, only
/// slower.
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

    // The atlases stay as long as the start, with the pages that they are expected to show.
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
        // The rest of the processor is for those who wait.
        for (var thread = 0; thread < Math.Clamp(Environment.ProcessorCount / 2, 1, 4); thread++)
            Task.Run(ReadNext);
    }

    /// <summary>What has been read of this asset, or soon will be; null when whoever asks has to read it.</summary>
    public Task<object?>? Take(AssetLoader loader, string name)
    {
        var line = $"{loader.Type.Name}\t{name}";
        _asked.Add(line);
        return _known.Remove(line, out var reading) && !reading.IsFirst() ? reading.Result : null;
    }

    /// <summary>Something needs the page for the first time.</summary>
    public void Note(PageSource page) => _needed.Add(page);

    /// <summary>Has the pictures brought to the window, which is open by now.</summary>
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

    /// <summary>The start is over: what it has asked for is what the next one will.</summary>
    public void End(AssetStore store)
    {
        _next.Clear();
        _atlases.ForEach(store.Release);
        // Those that have left unseen would only take room.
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
            if (reading.IsFirst())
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

        /// <summary>True for the first who asks, who has to read then.</summary>
        public bool IsFirst() => Interlocked.Exchange(ref _isTaken, 1) == 0;

        public void Read()
        {
            try
            {
                _source.SetResult(loader.Read(name));
            }
            // Whoever asks for it hears of it; a file that is gone by now is asked for by nobody.
            catch (Exception e)
            {
                _source.SetException(e);
                _ = _source.Task.Exception;
            }
        }
    }
}
