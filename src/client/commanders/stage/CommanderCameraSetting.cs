using System.Numerics;
using Engine;
using static Verdanth.CommanderSceneSetting;

namespace Verdanth;

/// <summary>Where the figure stands, and how large, on each of the commanders' screens.</summary>
public sealed class CommanderCameraSetting : AssetSingleton<CommanderCameraSetting>
{
    [Inline]
    public sealed class CameraPositionInfo
    {
        /// <summary>Of the figure's feet, from the middle of the screen.</summary>
        public Vector2 Position;
        public float Scale = 1;

        /// <summary>Seconds of the flight that ends here.</summary>
        public float Time;
    }

    private Map<UIType, CameraPositionInfo> _usual = [];

    /// <summary>By the commander's id, for figures that the usual view does not suit.</summary>
    public Map<string, Map<UIType, CameraPositionInfo>> CameraPositionMap = [];

    public CameraPositionInfo? GetCommanderCameraTargetPositionInfo(string commanderId, UIType type) =>
        CameraPositionMap.Get(commanderId)?.Get(type) ?? _usual.Get(type);
}
