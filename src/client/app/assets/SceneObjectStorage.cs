namespace Verdanth;

/// <summary>Objects that are shown and hidden together.</summary>
[Inline]
public sealed class SceneObjectStorage
{
    private List<SceneObject> _objects = [];

    [Listed]
    public void SetActiveSafe(bool active)
    {
        foreach (var one in _objects)
            one.SetActiveSafe(active);
    }
}
