using System.Numerics;

namespace Verdanth;

/// <summary>The glow behind each commander on the stage.</summary>
public sealed class CommanderSceneLightingSetting : AssetSingleton<CommanderSceneLightingSetting>
{
    [Inline]
    public sealed class TransformInfo
    {
        /// <summary>The position of the glow's middle, from the figure's feet.</summary>
        public Vector2 Position;
        public float Range;
        public Color Color = Color.White;
    }

    /// <summary>The glows behind the commanders, by their ids.</summary>
    public Map<string, TransformInfo> LightingInfo = [];
}
