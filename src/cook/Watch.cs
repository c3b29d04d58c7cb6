using System.Globalization;

namespace Cook;

/// <summary>
/// Cooks again whenever something below the content folder changes, and lists the written files in `changed.txt`, which a running game
/// reads.
/// </summary>
public sealed class Watch(string content, string output, Func<bool> cook)
{
    // Editors write a file in several steps, so cooking waits until nothing has changed for this long.
    private static readonly TimeSpan QuietTime = TimeSpan.FromMilliseconds(100);

    private readonly AutoResetEvent _changed = new(false);

    public void Run()
    {
        // Empties the list of written files. A running game notices this, and reads the list from the start.
        var list = Path.Combine(output, "changed.txt");
        Directory.CreateDirectory(output);
        File.WriteAllText(list, "");
        using var watcher = new FileSystemWatcher(content) { IncludeSubdirectories = true };
        watcher.Changed += (_, _) => _changed.Set();
        watcher.Created += (_, _) => _changed.Set();
        watcher.Deleted += (_, _) => _changed.Set();
        watcher.Renamed += (_, _) => _changed.Set();
        watcher.Error += (_, _) => _changed.Set();
        watcher.EnableRaisingEvents = true;

        for (var before = State(); ; before = State())
        {
            var isGood = cook();
            var written = State().Except(before).Select(file => file.Path).ToArray();
            if (written.Length > 0)
                File.AppendAllText(list, string.Concat(written.Select(path => path + "\n")));
            if (isGood && written.Length > 0)
                Console.WriteLine(
                    $"{DateTime.Now.ToString("T", CultureInfo.InvariantCulture)} cooked {string.Join(", ", written.Take(5))}{(written.Length > 5 ? " ..." : "")}"
                );
            _changed.WaitOne();
            while (_changed.WaitOne(QuietTime)) { }
        }
    }

    private HashSet<(string Path, DateTime Time, long Size)> State() =>
        [
            .. new DirectoryInfo(output)
                .EnumerateFiles("*", SearchOption.AllDirectories)
                .Select(file => (Path: Path.GetRelativePath(output, file.FullName).Replace('\\', '/'), file.LastWriteTimeUtc, file.Length))
                .Where(file =>
                    !file.Path.StartsWith('.') && !file.Path.EndsWith(".state", StringComparison.Ordinal) && file.Path != "changed.txt"
                ),
        ];
}
