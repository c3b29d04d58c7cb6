using Engine;

namespace Verdanth;

/// <summary>On a root of a scene that is loaded behind the interface: the commanders' stage, the pub.</summary>
public class ORVEKSceneBehaviour : Component
{
    public LoadedScene? SceneHandle { get; private set; }

    public virtual void OnOpened(LoadedScene scene) => SceneHandle = scene;

    /// <summary>Nothing of it is seen from now on; it is unloaded next.</summary>
    public virtual void OnClosed()
    {
        foreach (var root in SceneHandle?.Roots.ToArray() ?? [])
            root.Active = false;
    }

    /// <summary>The game is being torn down.</summary>
    public virtual void OnWillExit() { }
}
