namespace Engine;

/// <summary>Hears from a running `cook --watch` which files it has written: one path a line, appended to a list beside them.</summary>
internal sealed class ContentWatch : IDisposable
{
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(0.25);

    private readonly AssetStore _store;
    private readonly string _file;
    private readonly ITimer _timer;
    private long _read;

    public ContentWatch(AssetStore store)
    {
        _store = store;
        _file = PathIn(store.Folder);
        _read = Length;
        _timer = GameClock.Provider.CreateTimer(static watch => ((ContentWatch)watch!).Look(), this, Pause, Pause);
    }

    private long Length => new FileInfo(_file) is { Exists: true } file ? file.Length : 0;

    public static string PathIn(string content) => Path.Combine(content, "changed.txt");

    private void Look()
    {
        var length = Length;
        if (length == _read)
            return;
        using var stream = new FileStream(_file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        // A new watch begins a new list.
        stream.Position = length < _read ? 0 : _read;
        var lines = new StreamReader(stream).ReadToEnd();
        // What has no line end yet is still being written.
        var end = lines.LastIndexOf('\n') + 1;
        _read = stream.Length - System.Text.Encoding.UTF8.GetByteCount(lines[end..]);
        var paths = lines[..end].Split('\n', StringSplitOptions.RemoveEmptyEntries).Distinct().ToArray();
        if (paths.Length > 0)
            _store.Refresh(paths);
    }

    public void Dispose() => _timer.Dispose();
}
