namespace Verdanth;

/// <summary>
/// Controls a scene that is loaded behind a full-screen interface, such as the commanders' stage or the pub. Belongs on one of the scene's
/// root objects.
/// </summary>
public class ORVEKSceneBehaviour : Component
{
    public LoadedScene? SceneHandle { get; private set; }

    public virtual void OnOpened(LoadedScene scene) => SceneHandle = scene;

    /// <summary>Hides the scene. Called just before it is unloaded.</summary>
    public virtual void OnClosed()
    {
        foreach (var root in SceneHandle?.Roots.ToArray() ?? [])
            root.Active = false;
    }

    /// <summary>Called when the game is torn down.</summary>
    public virtual void OnWillExit() { }
}
