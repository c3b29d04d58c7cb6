namespace Verdanth;

/// <summary>The look of the commander screens for each civilization, and how one of them changes to another.</summary>
public sealed class CommanderSceneSetting : AssetSingleton<CommanderSceneSetting>
{
    /// <summary>The commander screens that have their own position and size for the figure.</summary>
    public enum UIType
    {
        None,
        Main,
        Blessing,
        Grade,
        GradeUp,
        Skill,
    }

    /// <summary>
    /// How a screen closes: in `Time` seconds it fades and is scaled to `Scale`, while the view moves on, eased by `Curve`.
    /// </summary>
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

    /// <summary>The light in a civilization's land: `Tint` colours the figure, `Motes` the specks that drift through the air.</summary>
    [Inline]
    public sealed class FullSceneSetting
    {
        public Color Tint = Color.White,
            Motes = Color.White;
    }

    public Map<UIType, ZoomInfo> Zooms = [];

    /// <summary>The backgrounds of the screens. A screen without one shows the commander's own background.</summary>
    public Map<UIType, BlendingInfo> BlendingInfos = [];
    public Map<ECivilizationType, FullSceneSetting> Settings = [];

    /// <summary>The seconds that a turned figure takes to face the player again.</summary>
    public float CharacterReturnTime = 0.5f;

    /// <summary>The text colour for the points of an ability tree that is learnt in full.</summary>
    public Color MaxAbilityGroupColor = Color.White;

    public string? GetBackground(UIType type, ERarityType rarity) =>
        BlendingInfos.Get(type) is { } info ? info.RarityAssetMap.Get(rarity) ?? info.DefaultPath : null;
}
