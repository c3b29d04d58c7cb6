namespace Verdanth;

/// The arrival in another kingdom.
public sealed class WorldVisitSetting : AssetSingleton<WorldVisitSetting>
{
    /// Seconds for which the whole world is seen first.
    public float CameraActionDelayTime { get; private set; } = 1.5f;
}
