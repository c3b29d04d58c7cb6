namespace Engine;

/// <summary>The loaded scenes in their order. Objects that are made without a parent go to the active one.</summary>
public sealed partial class SceneList
{
    private readonly List<LoadedScene> _scenes = [];

    internal SceneList()
    {
        Active = new LoadedScene("Start", true);
        _scenes.Add(Active);
    }

    /// <summary>The scene that is never unloaded while the game runs.</summary>
    public LoadedScene Persistent { get; } = new("Persistent", true);

    public LoadedScene Active { get; set; }

    public IReadOnlyList<LoadedScene> All => _scenes;

    /// <summary>Returns the scene of that name that was loaded last; null when there is none.</summary>
    public LoadedScene? Named(string name) => _scenes.FindLast(scene => scene.Name == name);

    /// <summary>Destroys the scene's objects, the last ones first. False when there is no scene of that name.</summary>
    public bool Unload(string name)
    {
        if (Named(name) is not { } scene)
            return false;
        Unload(scene);
        return true;
    }

    /// <summary>Destroys the scene's objects, and ends its load if that is still running.</summary>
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

    /// <summary>Unloads all scenes but those of that name and the persistent one. False when there was none to unload.</summary>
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

    /// <summary>Activates all objects of a scene at once.</summary>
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
