namespace Engine;

/// <summary>
/// Reloads the files that a running `cook --watch` writes. It adds their paths to a list in the content folder, one a line.
/// </summary>
internal sealed class ContentWatch : IDisposable
{
    private static readonly TimeSpan LookInterval = TimeSpan.FromSeconds(0.25);

    private readonly AssetStore _store;
    private readonly string _file;
    private readonly ITimer _timer;
    private long _read;

    public ContentWatch(AssetStore store)
    {
        _store = store;
        _file = PathIn(store.Folder);
        _read = Length;
        _timer = GameClock.Provider.CreateTimer(static watch => ((ContentWatch)watch!).Look(), this, LookInterval, LookInterval);
    }

    private long Length => new FileInfo(_file) is { Exists: true } file ? file.Length : 0;

    public static string PathIn(string content) => Path.Combine(content, "changed.txt");

    private void Look()
    {
        var length = Length;
        if (length == _read)
            return;
        using var stream = new FileStream(_file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        // When the list is shorter than before, `cook --watch` was started anew.
        stream.Position = length < _read ? 0 : _read;
        var lines = new StreamReader(stream).ReadToEnd();
        // A last line without an end is still being written.
        var end = lines.LastIndexOf('\n') + 1;
        _read = stream.Length - System.Text.Encoding.UTF8.GetByteCount(lines[end..]);
        var paths = lines[..end].Split('\n', StringSplitOptions.RemoveEmptyEntries).Distinct().ToArray();
        if (paths.Length > 0)
            _store.Refresh(paths);
    }

    public void Dispose() => _timer.Dispose();
}
