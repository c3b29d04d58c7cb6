using System.Numerics;

namespace Verdanth;

/// <summary>Turns its picture, a ring of dots, dot by dot, as a sign that something is loading.</summary>
public sealed class LoadingSpinner : Component
{
    private const int Dots = 8;

    private int _turned;

    protected override void OnFrame()
    {
        var turned = (int)(GameClock.RealTime * Dots) % Dots;
        if (turned == _turned)
            return;
        _turned = turned;
        Owner.LocalAngles = new Vector3(0, 0, -360f / Dots * turned);
    }
}
