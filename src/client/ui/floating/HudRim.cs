using System.Numerics;

namespace Verdanth;

/// <summary>The parts of the screen that the main screen's buttons take near the map. Names that come under them fade.</summary>
public static class HudRim
{
    // Units of the canvas from the screen's edges.
    private const float Below = 108,
        Above = 66,
        Left = 132,
        LeftHigh = 440;

    // Over so many units a name fades.
    private const float Softness = 26;

    /// <summary>How clearly a name shows whose middle is there, from 0 to 1. Places count from the lower left, in units of the canvas.</summary>
    public static float ClearnessAt(Vector2 place, Vector2 screen)
    {
        if (!LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod))
            return 1;
        var room = MathF.Min(place.Y - Below, screen.Y - Above - place.Y);
        if (place.Y < LeftHigh)
            room = MathF.Min(room, place.X - Left);
        return Math.Clamp(1 + room / Softness, 0, 1);
    }
}
