using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A scene's file, from which its objects are made; see `SceneList.LoadScene`.</summary>
public sealed class SceneFile : IAsset
{
    internal SceneFile(string name, TemplatePlan plan, IReadOnlyDictionary<string, string> notes)
    {
        Name = name;
        Plan = plan;
        Notes = notes;
    }

    public string Name { get; }

    internal TemplatePlan Plan { get; set; }
    internal IReadOnlyDictionary<string, string> Notes { get; set; }
}

internal sealed class SceneLoader(TemplateFiles files) : AssetLoader
{
    public override Type Type => typeof(SceneFile);

    protected internal override string? Find(string address) => files.PathOf("scenes", address);

    protected internal override object Read(string name) => files.Read(name, Read);

    private static SceneFile Read(TemplateReader reader, TemplateSource source) =>
        new(
            source.Name,
            reader.ReadScene(source),
            source
                .Root.Attributes()
                .Where(one => one.Name.LocalName is not ("address" or "labels"))
                .ToDictionary(one => one.Name.LocalName, one => one.Value)
        );

    protected internal override void Require(AssetEntry entry)
    {
        foreach (var asset in ((SceneFile)entry.Source!).Plan.Assets)
            asset.Require(entry);
    }

    protected internal override bool Finish(AssetEntry entry)
    {
        entry.Value = entry.Source;
        return true;
    }

    protected internal override void Refresh(AssetEntry entry, IReadOnlySet<string> changed)
    {
        var scene = (SceneFile)entry.Value!;
        if (!scene.Plan.Files.Any(changed.Contains) || files.ReadAgain(entry.Name, Read) is not { } read)
            return;
        (scene.Plan, scene.Notes) = (read.Plan, read.Notes);
        foreach (var asset in read.Plan.Assets)
            asset.Require(entry);
    }
}

/// <summary>A scene that is being loaded. Awaiting it gives the scene, or null when there is none or it was unloaded meanwhile.</summary>
public sealed class SceneLoad
{
    private readonly Completion<bool> _asked = new();

    internal SceneLoad(SceneList scenes, string address, bool additive, bool activate)
    {
        Address = address;
        if (activate)
            Activate();
        Task = Load(scenes, additive);
    }

    public string Address { get; }

    /// <summary>True when all objects are made and only wait for `Activate`.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Completes when the scene's objects are active.</summary>
    public Task<LoadedScene?> Task { get; }

    public TaskAwaiter<LoadedScene?> GetAwaiter() => Task.GetAwaiter();

    /// <summary>Shows the scene as soon as its objects are made.</summary>
    public void Activate() => _asked.Complete(true);

    private async Task<LoadedScene?> Load(SceneList scenes, bool additive)
    {
        try
        {
            return await Make(scenes, additive);
        }
        catch (OperationCanceledException)
        {
            return null;
        }
        catch (Exception e)
        {
            Log.Exception(e, Address);
            return null;
        }
    }

    private async Task<LoadedScene?> Make(SceneList scenes, bool additive)
    {
        using var asset = Assets.Load<SceneFile>(Address);
        if (await asset is not { } file)
            return null;
        var scene = scenes.Add(file.Name);
        scene.Notes = file.Notes;
        // From now on, the scene keeps the file loaded.
        _ = Assets.Get<SceneFile>(Address).EndWith(scene.Use);
        var making = new Making(file.Plan);
        for (var started = GameClock.WorkTime; making.MakeNext(); )
        {
            if (GameClock.WorkTime - started < AssetStore.Current.SliceSeconds)
                continue;
            await Wait.NextFrame();
            if (scene.Use.IsOver)
            {
                making.GiveUp();
                return null;
            }
            started = GameClock.WorkTime;
        }
        making.SetMembers();
        foreach (var made in making.Objects)
            if (made.Parent is null)
                made.Place(null, scene);

        IsReady = true;
        await _asked.Task;
        if (scene.Use.IsOver)
            return null;
        if (!additive)
        {
            foreach (var other in scenes.All.ToArray())
                if (other != scene)
                    scenes.Unload(other);
            scenes.Active = scene;
        }
        scenes.Wake(scene);
        return scene;
    }
}

public sealed partial class SceneList
{
    /// <summary>
    /// Loads a scene, whose objects are activated all at once. Unless it is additive, all other scenes but the persistent one are then
    /// unloaded, and it becomes the active one. Without `activate`, it waits for `SceneLoad.Activate`.
    /// </summary>
    public SceneLoad LoadScene(string address, bool additive = false, bool activate = true) => new(this, address, additive, activate);
}
