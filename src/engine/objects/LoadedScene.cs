namespace Engine;

/// <summary>A group of root objects that come and go together. Objects without a parent belong to one.</summary>
public sealed class LoadedScene
{
    internal readonly List<SceneObject> RootList = [];

    internal LoadedScene(string name, bool isLoaded)
    {
        Name = name;
        IsLoaded = isLoaded;
    }

    public string Name { get; }

    /// <summary>False until its objects are woken together, and again once it is unloaded.</summary>
    public bool IsLoaded { get; internal set; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>What the scene's file says of the scene itself, as it stands there.</summary>
    public IReadOnlyDictionary<string, string> Notes { get; internal set; } = new Dictionary<string, string>();

    /// <summary>Until the scene is unloaded.</summary>
    public Lifetime Use { get; } = new();

    public override string ToString() => Name;
}
