using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Enlarges a backdrop in the middle of its parent where it would leave some of that bare.</summary>
public sealed class GrownToCover : Component
{
    /// <summary>By how much the backdrop may be moved to both sides together.</summary>
    private float _play;

    protected override void OnLateFrame()
    {
        var room = Owner.Parent!.MakeRect().Size + new Vector2(_play, 0);
        var growth = room / Owner.MakeRect().Size;
        Owner.LocalScale = new Vector3(new Vector2(MathF.Max(1, MathF.Max(growth.X, growth.Y))), 1);
    }
}
