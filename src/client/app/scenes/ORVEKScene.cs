namespace Verdanth;

/// <summary>A full-screen interface: its row in the tables, and the parts of it that are loaded.</summary>
public sealed class ORVEKScene(DataCenter.Scene.DataNode node)
{
    public DataCenter.Scene.DataNode Node { get; } = node;

    /// <summary>The scene that is loaded behind the interface; null if `Node` names none.</summary>
    public LoadedScene? EngineScene { get; internal set; }

    public ORVEKSceneBehaviour? SceneBehaviour { get; internal set; }

    public UIScene? UIScene { get; internal set; }

    /// <summary>Whether this interface is open, and no change to or from it is under way.</summary>
    public bool IsReady { get; internal set; }

    [Listed]
    public bool IsCurrentScene() => UISceneManager.Instance.CurrentScene == this;

    public bool IsLoadedUIScene() => UIScene.IsAlive();

    [Listed]
    public bool IsLoadedAdditiveScene() => EngineScene is { IsLoaded: true };

    internal bool SharesAdditiveScene(ORVEKScene other) =>
        !string.IsNullOrEmpty(Node.AdditiveScene) && Node.AdditiveScene == other.Node.AdditiveScene;
}
