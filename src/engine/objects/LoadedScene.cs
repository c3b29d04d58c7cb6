namespace Engine;

/// <summary>A group of root objects that are loaded and unloaded together. Every object without a parent belongs to a scene.</summary>
public sealed class LoadedScene
{
    internal readonly List<SceneObject> RootList = [];

    internal LoadedScene(string name, bool isLoaded)
    {
        Name = name;
        IsLoaded = isLoaded;
    }

    public string Name { get; }

    /// <summary>False until the scene's objects are activated, all at once, and again after it was unloaded.</summary>
    public bool IsLoaded { get; internal set; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>The attributes of the root element in the scene's file.</summary>
    public IReadOnlyDictionary<string, string> Notes { get; internal set; } = new Dictionary<string, string>();

    /// <summary>Ends when the scene is unloaded.</summary>
    public Lifetime Use { get; } = new();

    public override string ToString() => Name;
}
