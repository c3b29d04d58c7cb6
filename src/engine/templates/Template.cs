using System.Numerics;

namespace Engine;

/// <summary>A tree of objects that stands in a file and can be made any number of times. A changed file serves the next `Make`.</summary>
public sealed class Template : IAsset
{
    internal Template(string path, TemplatePlan plan)
    {
        Path = path;
        Name = System.IO.Path.GetFileNameWithoutExtension(path);
        Plan = plan;
    }

    public string Name { get; }

    /// <summary>Its file below the cooked content.</summary>
    public string Path { get; }

    internal TemplatePlan Plan { get; set; }

    /// <summary>
    /// Makes the objects below the parent, or in the active scene. `at` replaces the place that the template states. With `shown: false`
    /// the creation hooks run and the object stays off.
    /// </summary>
    public SceneObject Make(SceneObject? parent = null, Vector3? at = null, bool shown = true)
    {
        FrameLoop.CheckThread();
        var made = Making.Make(Plan, parent, at, shown);
        made.MadeFrom = this;
        return made;
    }

    /// <summary>The same, answering a component of the new object.</summary>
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
