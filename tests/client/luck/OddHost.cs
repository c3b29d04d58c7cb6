using System.Numerics;
using Engine;

namespace Verdanth.Luck;

/// <summary>No window, but somebody pulls at its edges and looks elsewhere.</summary>
internal sealed class OddHost : Host
{
    public Vector2 Size { get; set; } = new(1280, 720);
    public bool HasFocus { get; set; } = true;

    public override void Poll(Runtime runtime)
    {
        SetSize(runtime, Size);
        SetFocus(runtime, HasFocus);
    }
}
