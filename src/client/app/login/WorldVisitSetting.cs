using System.Numerics;

namespace Verdanth;

/// The arrival in another kingdom.
public sealed class WorldVisitSetting : AssetSingleton<WorldVisitSetting>
{
    /// Where a guest looks who asked for no place.
    public Vector2 WorldVisitDefaultPos { get; private set; } = new(4000);

    /// Seconds for which the whole world is seen first.
    public float CameraActionDelayTime { get; private set; } = 1.5f;
}
