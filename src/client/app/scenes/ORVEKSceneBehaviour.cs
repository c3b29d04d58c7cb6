using Engine;

namespace Verdanth;

/// On a root of a scene that is loaded behind the interface: the commanders' stage, the pub.
public class ORVEKSceneBehaviour : Component
{
    public LoadedScene? SceneHandle { get; private set; }

    public virtual void OnOpened(LoadedScene scene) => SceneHandle = scene;

    /// Nothing of it is seen from now on; it is unloaded next.
    public virtual void OnClosed()
    {
        foreach (var root in SceneHandle?.Roots.ToArray() ?? []) root.Active = false;
    }

    /// The game is being torn down.
    public virtual void OnWillExit() { }
}
