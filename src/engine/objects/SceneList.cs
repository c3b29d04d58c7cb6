namespace Engine;

/// The loaded scenes in their order. One of them is active: new roots go there.
public sealed class SceneList
{
    private readonly List<LoadedScene> _scenes = [];

    internal SceneList()
    {
        Active = new LoadedScene("Start", true);
        _scenes.Add(Active);
    }

    /// The scene that no load empties.
    public LoadedScene Persistent { get; } = new("Persistent", true);

    public LoadedScene Active { get; set; }

    public IReadOnlyList<LoadedScene> All => _scenes;

    /// The last loaded one of that name.
    public LoadedScene? Named(string name) => _scenes.FindLast(scene => scene.Name == name);

    internal LoadedScene Add(string name)
    {
        var scene = new LoadedScene(name, false);
        _scenes.Add(scene);
        return scene;
    }

    /// Shows all objects of a scene in one go.
    internal void Wake(LoadedScene scene)
    {
        scene.IsLoaded = true;
        foreach (var root in scene.RootList.ToArray()) root.Refresh();
    }

    /// Destroys the scene's objects, the last ones first.
    internal void Unload(LoadedScene scene)
    {
        Empty(scene);
        scene.IsLoaded = false;
        _scenes.Remove(scene);
        if (Active == scene) Active = _scenes.LastOrDefault(one => one.IsLoaded) ?? Persistent;
    }

    internal void DestroyAll()
    {
        while (_scenes.Count > 0) Unload(_scenes[^1]);
        Empty(Persistent);
    }

    private static void Empty(LoadedScene scene)
    {
        while (scene.RootList.Count > 0) scene.RootList[^1].DestroyNow();
    }
}
