namespace Engine;

/// <summary>
/// Loads any cooked file as its bytes. The address is the path with the extension; for design data the file's name is enough, and a path
/// before it is ignored.
/// </summary>
internal sealed class FileLoader(AssetStore store) : AssetLoader
{
    public override Type Type => typeof(byte[]);

    protected internal override string? Find(string address)
    {
        var root = Path.GetFullPath(store.Folder);
        var name = Path.GetFileName(address);
        foreach (var path in (ReadOnlySpan<string>)[address, "data/" + name, $"data/{name}.bytes"])
        {
            var file = Path.GetFullPath(path, root);
            if (file.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file))
                return path;
        }
        return null;
    }

    protected internal override object Read(string name) => File.ReadAllBytes(Path.Combine(store.Folder, name));

    protected internal override bool Finish(AssetEntry entry)
    {
        entry.Value = entry.Source;
        return true;
    }

    protected internal override void Refresh(AssetEntry entry, IReadOnlySet<string> changed)
    {
        if (changed.Contains(Path.Combine(store.Folder, entry.Name)))
            entry.Value = Read(entry.Name);
    }
}
