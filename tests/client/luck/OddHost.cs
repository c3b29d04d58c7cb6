using System.Numerics;
using Engine;

namespace Verdanth.Luck;

/// <summary>Stands in for the game's window, whose size and focus `BadLuck` changes.</summary>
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
