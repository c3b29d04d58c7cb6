using System.Collections.Concurrent;

namespace Engine;

/// <summary>The cooked templates, scenes and settings of the running game. Several threads read them at a time.</summary>
internal sealed class TemplateFiles(AssetStore store) : TemplateSources
{
    private readonly ConcurrentDictionary<string, Lazy<TemplateSource>> _startedFrom = [];

    /// <summary>The file's place below the cooked content.</summary>
    public string? PathOf(string folder, string address) =>
        (store.Index.Find(folder, address) ?? store.Index.Find("builtin", address))?.Path;

    /// <summary>For other files to start from: whatever one needs, the next will need too, so it stays parsed.</summary>
    public override TemplateSource? Find(string name)
    {
        if (PathOf("templates", name) is not { } path)
            return null;
        var file = _startedFrom.GetOrAdd(path, static (path, files) => new Lazy<TemplateSource>(() => files.Open(path)), this);
        try
        {
            return file.Value;
        }
        catch
        {
            // Another program may have held it for a moment: the next who needs it tries anew.
            _startedFrom.TryRemove(KeyValuePair.Create(path, file));
            throw;
        }
    }

    /// <summary>Reads a file with all that it starts from; what is wrong in it is logged, and left out.</summary>
    public T Read<T>(string path, Func<TemplateReader, TemplateSource, T> read) => Read(path, read, out _);

    /// <summary>Reads a changed file; null when something is wrong in it, for then the last good version stays.</summary>
    public T? ReadAgain<T>(string path, Func<TemplateReader, TemplateSource, T?> read)
        where T : class
    {
        var result = Read(path, read, out var isGood);
        return isGood ? result : null;
    }

    private T Read<T>(string path, Func<TemplateReader, TemplateSource, T> read, out bool isGood)
    {
        var reader = new TemplateReader(this);
        var result = read(reader, Open(path));
        foreach (var fault in reader.Faults)
            Log.Error(fault.ToString());
        isGood = reader.Faults.Count == 0;
        return result;
    }

    /// <summary>Takes changed files anew; the others stay parsed.</summary>
    public void Forget(IReadOnlySet<string> changed)
    {
        foreach (var path in _startedFrom.Keys)
            if (changed.Contains(FileOf(path)))
                _startedFrom.TryRemove(path, out _);
    }

    public string FileOf(string path) => Path.Combine(store.Folder, path);

    private TemplateSource Open(string path) => TemplateSource.Load(Path.GetFileNameWithoutExtension(path), FileOf(path));
}
