namespace Engine;

/// Any cooked file as its bytes, by its path with ending.
internal sealed class FileLoader(AssetStore store) : AssetLoader
{
    public override Type Type => typeof(byte[]);

    protected internal override string? Find(string address)
    {
        var path = Path.GetFullPath(address, Path.GetFullPath(store.Folder));
        return path.StartsWith(Path.GetFullPath(store.Folder) + Path.DirectorySeparatorChar) && File.Exists(path) ? address : null;
    }

    protected internal override object Read(string name) => File.ReadAllBytes(Path.Combine(store.Folder, name));

    protected internal override bool Finish(AssetEntry entry)
    {
        entry.Value = entry.Source;
        return true;
    }

    protected internal override void Refresh(AssetEntry entry, IReadOnlySet<string> changed)
    {
        if (changed.Contains(Path.Combine(store.Folder, entry.Name))) entry.Value = Read(entry.Name);
    }
}
