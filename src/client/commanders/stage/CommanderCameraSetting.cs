using System.Numerics;
using static Verdanth.CommanderSceneSetting;

namespace Verdanth;

/// <summary>The position and size of the commander's figure on each of the commanders' screens.</summary>
public sealed class CommanderCameraSetting : AssetSingleton<CommanderCameraSetting>
{
    [Inline]
    public sealed class CameraPositionInfo
    {
        /// <summary>The position of the figure's feet from the middle of the screen, in canvas units.</summary>
        public Vector2 Position;
        public float Scale = 1;

        /// <summary>The seconds that the view takes to move here.</summary>
        public float Time;
    }

    private Map<UIType, CameraPositionInfo> _usual = [];

    /// <summary>The positions for single commanders, by their ids, where the usual ones don't suit the figure.</summary>
    public Map<string, Map<UIType, CameraPositionInfo>> CameraPositionMap = [];

    public CameraPositionInfo? GetCommanderCameraTargetPositionInfo(string commanderId, UIType type) =>
        CameraPositionMap.Get(commanderId)?.Get(type) ?? _usual.Get(type);
}
