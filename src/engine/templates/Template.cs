using System.Numerics;

namespace Engine;

/// <summary>
/// A tree of objects that is written in a file and can be made any number of times. After a change of the file, the next `Make` uses the
/// new version.
/// </summary>
public sealed class Template : IAsset
{
    internal Template(string path, TemplatePlan plan)
    {
        Path = path;
        Name = System.IO.Path.GetFileNameWithoutExtension(path);
        Plan = plan;
    }

    public string Name { get; }

    /// <summary>The path of the template's file below the cooked content.</summary>
    public string Path { get; }

    internal TemplatePlan Plan { get; set; }

    /// <summary>
    /// Makes the objects below the parent, or in the active scene. `at` replaces the position that the template gives. With `shown: false`,
    /// the objects are created and stay inactive.
    /// </summary>
    public SceneObject Make(SceneObject? parent = null, Vector3? at = null, bool shown = true)
    {
        FrameLoop.CheckThread();
        var made = Making.Make(Plan, parent, at, shown);
        made.MadeFrom = this;
        return made;
    }

    /// <summary>Makes the objects, and returns a component of their root.</summary>
    public T? Make<T>(SceneObject? parent = null, Vector3? at = null, bool shown = true)
        where T : class => Make(parent, at, shown).Find<T>();

    public override string ToString() => Name;
}

internal sealed class TemplateLoader(TemplateFiles files) : AssetLoader
{
    public override Type Type => typeof(Template);

    protected internal override string? Find(string address) => files.PathOf("templates", address);

    protected internal override object Read(string name) => files.Read(name, static (reader, source) => reader.ReadTemplate(source));

    protected internal override void Require(AssetEntry entry)
    {
        foreach (var asset in ((TemplatePlan)entry.Source!).Assets)
            asset.Require(entry);
    }

    protected internal override bool Finish(AssetEntry entry)
    {
        entry.Value = new Template(entry.Name, (TemplatePlan)entry.Source!);
        return true;
    }

    protected internal override void Refresh(AssetEntry entry, IReadOnlySet<string> changed)
    {
        var template = (Template)entry.Value!;
        if (
            !template.Plan.Files.Any(changed.Contains)
            || files.ReadAgain(entry.Name, static (reader, source) => reader.ReadTemplate(source)) is not { } plan
        )
            return;
        foreach (var asset in plan.Assets)
            asset.Require(entry);
        template.Plan = plan;
        Runtime.Part<PoolStore>().Drop(template.Path);
    }
}
