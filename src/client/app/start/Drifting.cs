using System.Numerics;

namespace Verdanth;

/// <summary>
/// Moves and turns its object slowly, for clouds and rays of light. An object that leaves its parent's rectangle on one side comes back on
/// the other.
/// </summary>
public sealed class Drifting : Component
{
    /// <summary>Canvas units a second, to the right.</summary>
    public float Speed;

    /// <summary>Degrees a second.</summary>
    public float Turn;

    protected override void OnFrame()
    {
        var seconds = (float)GameClock.RealDelta;
        if (Turn != 0)
            Owner.LocalAngles += new Vector3(0, 0, Turn * seconds);
        if (Speed == 0 || Owner.Rect is not { } rect || Owner.Parent?.Rect is not { } sky)
            return;
        var (space, half) = (sky.Local, rect.Local.Width / 2);
        var x = Owner.LocalPosition.X + Speed * seconds;
        if (x - half > space.Right)
            x = space.X - half;
        else if (x + half < space.X)
            x = space.Right + half;
        rect.Offset += new Vector2(x - Owner.LocalPosition.X, 0);
    }
}
