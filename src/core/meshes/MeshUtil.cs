using System.Globalization;
using System.Numerics;

namespace Verdanth;

/// <summary>Reads, turns and mirrors meshes. For tools and small meshes: too slow to be called in every frame.</summary>
public static partial class MeshUtil
{
    /// <summary>Reads a Wavefront OBJ file, and returns a mesh for each of its groups.</summary>
    public static List<MeshData> LoadMeshFromPath(string path) => LoadMeshFromLines(File.ReadAllLines(path));

    /// <summary>
    /// Reads the lines of a Wavefront OBJ file. The mesh is mirrored along x to fit the game's axes. Of each face, only the first three
    /// corners are read.
    /// </summary>
    public static List<MeshData> LoadMeshFromLines(string[] lines)
    {
        var meshes = new List<MeshData>();
        var (mesh, triangles, vertexOffset, hasGroup) = (new MeshData(), new List<int>(), 0, false);
        foreach (var line in lines)
        {
            var tokens = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            switch (tokens.First())
            {
                case "g":
                    // Lines before the first group belong to that group.
                    if (hasGroup)
                        Finish();
                    hasGroup = true;
                    break;
                case "v":
                    mesh.Vertices.Add(Mirrored(tokens));
                    break;
                case "vn":
                    mesh.Normals.Add(Mirrored(tokens));
                    break;
                case "f":
                    // Indices begin with 1 and count through the whole file. The numbers after a slash, for texture and normal, are
                    // ignored.
                    foreach (var corner in tokens[1..4])
                        triangles.Add(int.Parse(corner.Split('/')[0], CultureInfo.InvariantCulture) - vertexOffset - 1);
                    break;
            }
        }
        Finish();
        return meshes;

        void Finish()
        {
            mesh.SubMeshes.Add([.. triangles]);
            meshes.Add(mesh);
            vertexOffset += mesh.Vertices.Count;
            mesh = new();
            triangles.Clear();
        }

        static Vector3 Mirrored(string[] tokens) => new(-Number(tokens[1]), Number(tokens[2]), Number(tokens[3]));
        static float Number(string token) => float.Parse(token, CultureInfo.InvariantCulture);
    }

    [Listed]
    public static Vector3 OrientVector(Vector3 v, EMeshOrientationType orientation) =>
        orientation == EMeshOrientationType.XYPlane ? new(-v.X, -v.Z, -v.Y) : v;

    public static Vector3 InverseOrientVector(Vector3 v, EMeshOrientationType orientation) =>
        orientation switch
        {
            EMeshOrientationType.XYPlane => new(v.X, -v.Z, -v.Y),
            EMeshOrientationType.XZPlane => new(-v.X, v.Y, v.Z),
            _ => v,
        };

    /// <summary>Returns the upright box around the mesh in world coordinates; zeros for an empty mesh.</summary>
    [Listed]
    public static (Vector3 Min, Vector3 Max) GetMeshBounds(MeshData? mesh, Matrix4x4 toWorld)
    {
        if (mesh is null || mesh.Vertices.Count == 0)
            return default;
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (var vertex in mesh.Vertices)
        {
            var point = Vector3.Transform(vertex, toWorld);
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return (min, max);
    }

    /// <summary>
    /// Mirrors the mesh along the chosen axes, but not its normals. The order of each triangle's corners is reversed, so that triangles
    /// still face outwards after mirroring along one axis.
    /// </summary>
    [Listed]
    public static MeshData ConstructMirroredMesh(MeshData mesh, bool mirrorX, bool mirrorY, bool mirrorZ)
    {
        var sign = new Vector3(mirrorX ? -1 : 1, mirrorY ? -1 : 1, mirrorZ ? -1 : 1);
        return new()
        {
            Vertices = mesh.Vertices.Select(vertex => vertex * sign),
            Normals = [.. mesh.Normals],
            TextureCoordinates = [.. mesh.TextureCoordinates],
            SubMeshes = mesh.SubMeshes.Select(TurnRound),
        };

        static int[] TurnRound(int[] triangles)
        {
            var turned = (int[])triangles.Clone();
            for (var i = 0; i + 2 < turned.Length; i += 3)
                (turned[i], turned[i + 2]) = (turned[i + 2], turned[i]);
            return turned;
        }
    }
}
