using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Reads files of templates, scenes and settings into plans. It goes on after a fault, so that one run finds all of them.
/// </summary>
internal sealed class TemplateReader(TemplateSources sources)
{
    private readonly List<ContentFault> _faults = [];
    private readonly List<string> _files = [];
    private readonly Stack<TemplateSource> _open = new();
    private readonly List<Action> _references = [];
    private readonly List<AssetValue> _assets = [];

    public IReadOnlyList<ContentFault> Faults => _faults;

    public TemplatePlan ReadTemplate(TemplateSource source)
    {
        var (root, _) = ReadFile(source, source.Root);
        root.Name = source.Name;
        return Finish([root], source.IsPart);
    }

    /// <summary>Reads a scene: all objects directly below the root element.</summary>
    public TemplatePlan ReadScene(TemplateSource source)
    {
        _files.Add(source.File);
        var scope = new IdScope(null);
        var file = new TemplateFileReader(this, source, scope);
        return Finish([.. source.Root.Elements().Select(element => file.ReadObject(element, scope))], source.IsPart);
    }

    /// <summary>
    /// Reads a settings file: the class that the root element names, and the values of its members. Null when there is no such class.
    /// </summary>
    public SettingsPlan? ReadSettings(TemplateSource source)
    {
        _files.Add(source.File);
        if (TemplateTypes.Named(source.Root.Name.LocalName, out var cause) is not { } type || !type.Type.IsAssignableTo(typeof(Settings)))
        {
            Fault(source, source.Root, cause.Length > 0 ? cause : $"{source.Root.Name.LocalName} is no class of settings");
            return null;
        }
        var values = new ValueReader(this, source, new IdScope(null));
        var members = values.ReadMembers(type, source.Root, "address", "labels");
        foreach (var resolve in _references)
            resolve();
        type.Rehearse();
        return new SettingsPlan(type, members, _assets, _files);
    }

    /// <summary>Reads the template on which a file is based. Null when there is none, or when it is based on itself.</summary>
    internal (ObjectDraft Object, IdScope Ids)? ReadBase(TemplateSource user, XObject where, string name)
    {
        if (sources.Find(name) is not { } source)
        {
            Fault(user, where, $"there is no template '{name}'");
            return null;
        }
        if (_open.Any(open => open.File == source.File))
        {
            Fault(user, where, $"'{name}' starts from itself");
            return null;
        }
        return ReadFile(source, source.Root);
    }

    private (ObjectDraft Object, IdScope Ids) ReadFile(TemplateSource source, XElement root)
    {
        if (!_files.Contains(source.File))
            _files.Add(source.File);
        _open.Push(source);
        var scope = new IdScope(null);
        var draft = new TemplateFileReader(this, source, scope).ReadObject(root, scope, isRoot: true);
        _open.Pop();
        return (draft, scope);
    }

    private TemplatePlan Finish(List<ObjectDraft> roots, bool isPart)
    {
        var objects = new List<(ObjectDraft Draft, int Parent)>();
        var parts = new List<PartDraft>();
        foreach (var root in roots)
            Number(root, -1);
        foreach (var resolve in _references)
            resolve();
        if (!isPart)
            foreach (var part in parts)
            foreach (var member in part.Type.Marked)
                if (member.IsRequired && part.Members.All(one => one.Member != member))
                    Fault(part.Where.Source, part.Where.Element, $"{part.Type}.{member.Name} must be given");
        return new TemplatePlan(objects, parts, _assets, _files);

        // Parents come before their children, in the order in which hooks are called.
        void Number(ObjectDraft draft, int parent)
        {
            draft.Index = objects.Count;
            objects.Add((draft, parent));
            foreach (var part in draft.Parts)
            {
                part.Index = parts.Count;
                parts.Add(part);
            }
            foreach (var child in draft.Children)
                Number(child, draft.Index);
        }
    }

    internal void Fault(TemplateSource source, XObject where, string cause)
    {
        var line = (IXmlLineInfo)where;
        _faults.Add(new ContentFault(source.File, line.LineNumber, line.LinePosition, cause));
    }

    /// <summary>Runs the action once all objects are known.</summary>
    internal void Later(Action resolve) => _references.Add(resolve);

    internal bool HasRow(string table, string key) => sources.HasRow(table, key);

    internal AssetValue? Asset(Type type, string address)
    {
        if (!sources.HasAsset(type, address))
            return null;
        var asset = new AssetValue(type, address);
        _assets.Add(asset);
        return asset;
    }

    internal bool HasAsset(Type type, string address) => sources.HasAsset(type, address);
}
