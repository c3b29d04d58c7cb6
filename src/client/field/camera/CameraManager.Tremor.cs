using System.Numerics;
using Engine;

namespace Verdanth;

// The ground trembles for a moment where the player's army lands a great blow.
public sealed partial class CameraManager
{
    private const float TremorSeconds = 0.4f;
    private const float TremorTurns = 4;

    // Of the view's height.
    private const float TremorHeight = 0.009f;

    private double _tremorFrom = double.NegativeInfinity;

    private Vector2 Tremor
    {
        get
        {
            var part = (float)((GameClock.Time - _tremorFrom) / TremorSeconds);
            if (part is < 0 or >= 1)
                return Vector2.Zero;
            var (sin, cos) = MathF.SinCos(part * TremorTurns * MathF.Tau);
            return new Vector2(cos / 3, sin) * ((1 - part) * (1 - part) * TremorHeight * SeenHeight);
        }
    }

    /// <summary>After so many seconds.</summary>
    public void Tremble(double delay) => _tremorFrom = GameClock.Time + delay;
}
