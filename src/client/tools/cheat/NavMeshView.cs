namespace Verdanth;

/// <summary>Lays a navigation mesh from a developer's file over the map.</summary>
public sealed class NavMeshView : RuntimePart
{
    private static readonly Color Tint = new(0.1f, 0.7f, 1, 0.45f);

    private SceneObject? _root;

    /// <summary>Shows the mesh of a region in place of the last one. A file that can't be read changes nothing.</summary>
    public static void Show(string regionId, int agentRadius)
    {
        var name = Path.GetFileName(FormattableString.Invariant($"{agentRadius}_{regionId}.obj"));
        var meshes = MeshUtil.LoadMeshFromPath(Path.GetFullPath(Path.Combine("..", "DataSheet", "NavMesh", name)));
        var view = Runtime.Part<NavMeshView>();
        if (!view._root.IsAlive())
            view._root = new SceneObject("NavMeshRoot");
        SceneObjectUtil.DestroyAllChildren(view._root, isImmediate: false);
        foreach (var mesh in meshes)
        {
            var drawn = new SceneObject("NavMesh", view._root).Add<WorldMesh>();
            drawn.Color = Tint;
            drawn.Set(
                [.. mesh.Vertices.Select(static corner => MeshUtil.InverseOrientVector(corner, EMeshOrientationType.XYPlane))],
                [.. mesh.SubMeshes.SelectMany(static corners => corners)]
            );
        }
    }

    public static void Toggle()
    {
        if (Runtime.Part<NavMeshView>()._root.OrNull() is { } root)
            SceneObjectUtil.ToggleActiveOnAllChildren(root);
    }
}
