using Engine;

namespace Verdanth;

/// <summary>A full-screen interface as the game runs: its row, and what of it is loaded.</summary>
public sealed class ORVEKScene(DataCenter.Scene.DataNode node)
{
    public DataCenter.Scene.DataNode Node { get; } = node;

    /// <summary>The world behind the interface, where the row names one.</summary>
    public LoadedScene? EngineScene { get; internal set; }

    public ORVEKSceneBehaviour? SceneBehaviour { get; internal set; }

    public UIScene? UIScene { get; internal set; }

    /// <summary>The change that opened it is complete.</summary>
    public bool IsReady { get; internal set; }

    [Listed]
    public bool IsCurrentScene() => UISceneManager.Instance.CurrentScene == this;

    public bool IsLoadedUIScene() => UIScene.IsAlive();

    [Listed]
    public bool IsLoadedAdditiveScene() => EngineScene is { IsLoaded: true };

    internal bool SharesAdditiveScene(ORVEKScene other) =>
        !string.IsNullOrEmpty(Node.AdditiveScene) && Node.AdditiveScene == other.Node.AdditiveScene;
}
