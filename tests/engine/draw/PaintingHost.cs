using System.Numerics;
using Engine;

namespace Tests.Engine;

/// <summary>A host that draws on textures, as where drawing is dear.</summary>
internal sealed class PaintingHost : Host
{
    /// <summary>The triangles of each picture.</summary>
    public readonly List<int> Paintings = [];

    protected override bool Paints => true;

    protected override bool Paint(Texture texture, DrawList list)
    {
        Paintings.Add(list.IndexCount / 3);
        return true;
    }

    public override void Poll(Runtime runtime) => SetSize(runtime, new Vector2(1280, 720));
}
