namespace Engine;

/// <summary>The loaded scenes in their order. One of them is active: new roots go there.</summary>
public sealed partial class SceneList
{
    private readonly List<LoadedScene> _scenes = [];

    internal SceneList()
    {
        Active = new LoadedScene("Start", true);
        _scenes.Add(Active);
    }

    /// <summary>The scene that no load empties.</summary>
    public LoadedScene Persistent { get; } = new("Persistent", true);

    public LoadedScene Active { get; set; }

    public IReadOnlyList<LoadedScene> All => _scenes;

    /// <summary>The last loaded one of that name.</summary>
    public LoadedScene? Named(string name) => _scenes.FindLast(scene => scene.Name == name);

    /// <summary>Destroys the scene's objects, the last ones first. False when there is none of that name.</summary>
    public bool Unload(string name)
    {
        if (Named(name) is not { } scene)
            return false;
        Unload(scene);
        return true;
    }

    /// <summary>Also ends a load that still runs.</summary>
    public void Unload(LoadedScene scene)
    {
        if (!_scenes.Remove(scene))
            return;
        Empty(scene);
        scene.IsLoaded = false;
        if (Active == scene)
            Active = _scenes.LastOrDefault(one => one.IsLoaded) ?? Persistent;
        scene.Use.Dispose();
    }

    /// <summary>Leaves only the scene of that name, and the persistent one. False when there was no other.</summary>
    public bool UnloadAllBut(string? name)
    {
        var others = _scenes.FindAll(scene => scene.Name != name);
        foreach (var scene in others)
            Unload(scene);
        return others.Count > 0;
    }

    internal LoadedScene Add(string name)
    {
        var scene = new LoadedScene(name, false);
        _scenes.Add(scene);
        return scene;
    }

    /// <summary>Shows all objects of a scene in one go.</summary>
    internal void Wake(LoadedScene scene)
    {
        scene.IsLoaded = true;
        SceneObject.Wake(scene.RootList);
    }

    internal void DestroyAll()
    {
        while (_scenes.Count > 0)
            Unload(_scenes[^1]);
        Empty(Persistent);
    }

    private static void Empty(LoadedScene scene)
    {
        while (scene.RootList.Count > 0)
            scene.RootList[^1].DestroyNow();
    }
}
