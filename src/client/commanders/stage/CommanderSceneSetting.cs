using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How the commanders' stage is lit for each people, and how its screens give way to one another.</summary>
public sealed class CommanderSceneSetting : AssetSingleton<CommanderSceneSetting>
{
    /// <summary>The screens that have a view of the stage of their own.</summary>
    public enum UIType
    {
        None,
        Main,
        Blessing,
        Grade,
        GradeUp,
        Skill,
    }

    /// <summary>How a screen leaves: it fades and takes this scale, while the view flies by the same curve.</summary>
    [Inline]
    public sealed class ZoomInfo
    {
        public Curve Curve = new();
        public float Scale = 1,
            Time;
    }

    /// <summary>The address of a screen's background, which may differ by rarity.</summary>
    [Inline]
    public sealed class BlendingInfo
    {
        public string DefaultPath = "";
        public Map<ERarityType, string> RarityAssetMap = [];
    }

    /// <summary>The light of a people's land: it tints the figure, and colours what drifts through the air.</summary>
    [Inline]
    public sealed class FullSceneSetting
    {
        public Color Tint = Color.White,
            Motes = Color.White;
    }

    public Map<UIType, ZoomInfo> Zooms = [];

    /// <summary>A screen without an entry shows the commander's own land.</summary>
    public Map<UIType, BlendingInfo> BlendingInfos = [];
    public Map<ECivilizationType, FullSceneSetting> Settings = [];

    /// <summary>Seconds in which a figure that was turned faces the player again.</summary>
    public float CharacterReturnTime = 0.5f;

    /// <summary>For the points of an ability tree that is learnt in full.</summary>
    public Color MaxAbilityGroupColor = Color.White;

    public string? GetBackground(UIType type, ERarityType rarity) =>
        BlendingInfos.Get(type) is { } info ? info.RarityAssetMap.Get(rarity) ?? info.DefaultPath : null;
}
