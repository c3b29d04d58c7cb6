using System.Numerics;

namespace Verdanth;

// Shakes the view for a moment when a great blow lands.
public sealed partial class CameraManager
{
    private const float TremorSeconds = 0.4f;

    // How many times the view swings up and down during a tremor.
    private const float TremorCycles = 4;

    // How far the view moves in the first swing of a tremor, as a fraction of the screen's height.
    private const float TremorHeight = 0.009f;

    private double _tremorFrom = double.NegativeInfinity;

    private Vector2 Tremor
    {
        get
        {
            var part = (float)((GameClock.Time - _tremorFrom) / TremorSeconds);
            if (part is < 0 or >= 1)
                return Vector2.Zero;
            var (sin, cos) = MathF.SinCos(part * TremorCycles * MathF.Tau);
            return new Vector2(cos / 3, sin) * ((1 - part) * (1 - part) * TremorHeight * SeenHeight);
        }
    }

    /// <summary>Starts a tremor after `delay` seconds.</summary>
    public void Tremble(double delay) => _tremorFrom = GameClock.Time + delay;
}
