using System.Numerics;

namespace Verdanth;

/// <summary>Enlarges a backdrop, centred in its parent, until it covers the parent.</summary>
public sealed class GrownToCover : Component
{
    // How much wider than the parent the backdrop must be, in canvas units, because it may be moved sideways.
    private float _play;

    protected override void OnLateFrame()
    {
        var room = Owner.Parent!.MakeRect().Size + new Vector2(_play, 0);
        var growth = room / Owner.MakeRect().Size;
        Owner.LocalScale = new Vector3(new Vector2(MathF.Max(1, MathF.Max(growth.X, growth.Y))), 1);
    }
}
