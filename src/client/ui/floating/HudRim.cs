using System.Numerics;

namespace Verdanth;

/// <summary>The parts of the screen that the main screen's buttons take near the map. Names that come under them fade.</summary>
public static class HudRim
{
    // Units of the canvas from the screen's edges: the bar below, the buttons on the left up to `LeftHigh`, and the rows above, which are
    // deeper at both of their ends.
    private const float Below = 108,
        Left = 132,
        LeftHigh = 310,
        Above = 66,
        AboveEnds = 138,
        LeftEnd = 210,
        RightEnd = 430;

    // Over so many units a name fades.
    private const float Softness = 26;

    /// <summary>How clearly a name shows whose middle is there, from 0 to 1. Places count from the lower left, in units of the canvas.</summary>
    public static float ClearnessAt(Vector2 place, Vector2 screen)
    {
        if (!LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod))
            return 1;
        var isAtEnd = place.X < LeftEnd || place.X > screen.X - RightEnd;
        var room = MathF.Min(place.Y - Below, screen.Y - (isAtEnd ? AboveEnds : Above) - place.Y);
        if (place.Y < LeftHigh)
            room = MathF.Min(room, place.X - Left);
        return Math.Clamp(1 + room / Softness, 0, 1);
    }
}
