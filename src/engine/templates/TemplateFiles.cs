using System.Collections.Concurrent;

namespace Engine;

/// <summary>Reads the cooked templates, scenes and settings for the running game. Several threads may use it at the same time.</summary>
internal sealed class TemplateFiles(AssetStore store) : TemplateSources
{
    private readonly ConcurrentDictionary<string, Lazy<TemplateSource>> _bases = [];

    /// <summary>Returns the file's path below the cooked content; null when there is none.</summary>
    public string? PathOf(string folder, string address) =>
        (store.Index.Find(folder, address) ?? store.Index.Find("builtin", address))?.Path;

    /// <summary>Returns a template on which another file is based. It stays parsed, since the next file will need it, too.</summary>
    public override TemplateSource? Find(string name)
    {
        if (PathOf("templates", name) is not { } path)
            return null;
        var file = _bases.GetOrAdd(path, static (path, files) => new Lazy<TemplateSource>(() => files.Open(path)), this);
        try
        {
            return file.Value;
        }
        catch
        {
            // Another program may have locked the file for a moment, so the next call tries again.
            _bases.TryRemove(KeyValuePair.Create(path, file));
            throw;
        }
    }

    /// <summary>Reads a file with the templates on which it is based. Faults are logged, and what is faulty is left out.</summary>
    public T Read<T>(string path, Func<TemplateReader, TemplateSource, T> read) => Read(path, read, out _);

    /// <summary>Reads a changed file. Null when it has a fault: the last good version then stays in use.</summary>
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

    /// <summary>Drops changed files, so that they are read again. All others stay parsed.</summary>
    public void Forget(IReadOnlySet<string> changed)
    {
        foreach (var path in _bases.Keys)
            if (changed.Contains(FileOf(path)))
                _bases.TryRemove(path, out _);
    }

    public string FileOf(string path) => Path.Combine(store.Folder, path);

    private TemplateSource Open(string path) => TemplateSource.Load(Path.GetFileNameWithoutExtension(path), FileOf(path));
}
