namespace Engine;

/// The loaded scenes in their order. One of them is active: new roots go there.
public sealed partial class SceneList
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

    /// Destroys the scene's objects, the last ones first. False when there is none of that name.
    public bool Unload(string name)
    {
        if (Named(name) is not { } scene) return false;
        Unload(scene);
        return true;
    }

    /// Also ends a load that still runs.
    public void Unload(LoadedScene scene)
    {
        if (!_scenes.Remove(scene)) return;
        Empty(scene);
        scene.IsLoaded = false;
        if (Active == scene) Active = _scenes.LastOrDefault(one => one.IsLoaded) ?? Persistent;
        scene.Use.Dispose();
    }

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
        SceneObject.Wake(scene.RootList);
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
