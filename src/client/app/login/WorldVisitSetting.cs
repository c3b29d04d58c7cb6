using System.Numerics;

namespace Verdanth;

/// <summary>The arrival in another kingdom.</summary>
public sealed class WorldVisitSetting : AssetSingleton<WorldVisitSetting>
{
    /// <summary>Where a guest looks who asked for no place.</summary>
    public Vector2 WorldVisitDefaultPos { get; private set; } = new(4000);

    /// <summary>Seconds for which the whole world is seen first.</summary>
    public float CameraActionDelayTime { get; private set; } = 1.5f;
}
