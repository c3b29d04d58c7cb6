using System.Numerics;

namespace Verdanth;

/// <summary>Settings for the arrival in another world.</summary>
public sealed class WorldVisitSetting : AssetSingleton<WorldVisitSetting>
{
    /// <summary>Where the camera goes on a visit without a given position, in map units.</summary>
    public Vector2 WorldVisitDefaultPos { get; private set; } = new(4000);

    /// <summary>Seconds for which the whole world is shown before the camera flies closer.</summary>
    public float CameraActionDelayTime { get; private set; } = 1.5f;
}
