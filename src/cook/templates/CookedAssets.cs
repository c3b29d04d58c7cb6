using Engine;

namespace Cook.Templates;

/// What content files can refer to: one another, and what the earlier steps have written.
public sealed class CookedAssets(Cooking cooking, ContentIndex index) : TemplateSources
{
    private readonly Dictionary<string, TemplateSource?> _parsed = [];
    private readonly Dictionary<string, HashSet<string>?> _sprites = [];

    public override TemplateSource? Find(string name) => (index.Find("templates", name) ?? index.Find("builtin", name)) is { } entry ? Open(entry) : null;

    /// Null for a file that cannot be read, which is reported once.
    public TemplateSource? Open(ContentIndex.Entry entry)
    {
        if (_parsed.TryGetValue(entry.Path, out var source)) return source;
        try { source = TemplateSource.Load(Path.GetFileNameWithoutExtension(entry.Path), Path.Combine(cooking.Content, entry.Path)); }
        catch (ContentException e) { cooking.Report(e.Fault.File, e.Fault.Line, e.Fault.Column, e.Fault.Cause); }
        return _parsed[entry.Path] = source;
    }

    public override bool HasAsset(Type type, string address)
    {
        if (type == typeof(Template)) return index.Find("templates", address) is not null || index.Find("builtin", address) is not null;
        if (type == typeof(SceneFile)) return index.Find("scenes", address) is not null;
        if (type.IsAssignableTo(typeof(Settings))) return index.Find("settings", address) is not null;
        if (type == typeof(Atlas)) return SpritesOf(WithoutFolder(address)) is not null;
        if (type != typeof(Sprite)) return true;
        var path = WithoutFolder(address);
        var slash = path.IndexOf('/');
        return slash > 0 && SpritesOf(path[..slash])?.Contains(path[(slash + 1)..]) == true;
    }

    private static string WithoutFolder(string address) => address.StartsWith("sprites/") ? address["sprites/".Length..] : address;

    private HashSet<string>? SpritesOf(string atlas)
    {
        if (_sprites.TryGetValue(atlas, out var names)) return names;
        var file = Path.Combine(cooking.Output, "atlas", atlas + ".atlas");
        if (File.Exists(file))
        {
            using var stream = File.OpenRead(file);
            names = [.. AtlasFile.Read(stream).Sprites.Select(sprite => sprite.Name)];
        }
        return _sprites[atlas] = names;
    }
}
