using System.Numerics;
using Engine;

namespace Tests.Engine;

/// <summary>A host that draws on textures, as a renderer in software does.</summary>
internal sealed class PaintingHost : Host
{
    /// <summary>The triangles of each picture.</summary>
    public readonly List<int> Paintings = [];

    /// <summary>The triangles that the texture shows on which was drawn last, where all of it was drawn.</summary>
    public int Shown { get; private set; }

    /// <summary>The pixels that the last one has replaced; null for all.</summary>
    public Area? Part { get; private set; }

    protected override bool Paints => true;

    protected override bool IsSoftware => true;

    protected override bool Paint(Texture texture, DrawList list, Area? part)
    {
        Paintings.Add(list.IndexCount / 3);
        Shown = Paintings[^1] + (list.GoesOn ? Shown : 0);
        Part = part;
        return true;
    }

    public override void Poll(Runtime runtime) => SetSize(runtime, new Vector2(1280, 720));
}
