namespace Verdanth;

public enum ECommanderLevelState
{
    Normal,
    MaxLevel,
}

/// <summary>The sprites and colours in which commanders are shown.</summary>
public sealed class CommanderResource : AssetSingleton<CommanderResource>
{
    private AssetRef<Atlas> _portraitAtlas,
        _skillIconAtlas,
        _uiCommanderAtlas;
    private Map<ERarityType, Color> _rarityColors = [];
    private Map<ECommanderLevelState, Color> _levelColor = [];
    private Atlas? _portraits,
        _skillIcons,
        _sprites;

    /// <summary>
    /// Returns a commander's portrait, head and shoulders on a transparent background. With "-round" after the id, the background is a
    /// disc.
    /// </summary>
    public Sprite? FindPortrait(string id) => Find(_portraits, id);

    public Sprite? FindSkillIcon(string id) => Find(_skillIcons, id);

    public Sprite? FindSpriteFromCommandAtlas(string id) => Find(_sprites, id);

    /// <summary>Returns the background of a portrait. Like the frame, it is a nine-patch, which fits any size.</summary>
    public Sprite? FindBackground(ERarityType rarity) => FindSpriteFromCommandAtlas($"back-{rarity}");

    public Sprite? FindFrame(bool isAwakening, ERarityType rarity) =>
        FindSpriteFromCommandAtlas(isAwakening ? $"frame-{rarity}-awake" : $"frame-{rarity}");

    /// <summary>Returns the background of a locked skill's icon.</summary>
    public Sprite? GetDefaultBackground() => FindSpriteFromCommandAtlas("back-none");

    /// <summary>Returns the colour for a name or a label of this rarity.</summary>
    public Color FindRarityColor(ERarityType rarity) => _rarityColors.Get(rarity, Color.Black);

    public Color FindLevelColor(ECommanderLevelState state) => _levelColor.Get(state, Color.White);

    public Color FindLevelColor(CommanderData commander) =>
        FindLevelColor(commander.IsMaxLevel() ? ECommanderLevelState.MaxLevel : ECommanderLevelState.Normal);

    protected override void OnInitialize() =>
        (_portraits, _skillIcons, _sprites) = (Load(_portraitAtlas), Load(_skillIconAtlas), Load(_uiCommanderAtlas));

    protected override void OnRelease() => _portraits = _skillIcons = _sprites = null;

    private static Sprite? Find(Atlas? atlas, string id) => id.Length > 0 ? atlas?.Sprite(id) : null;

    private Atlas? Load(AssetRef<Atlas> atlas) => Assets.GetBare(atlas.Address).EndWith(_disposables).Value;
}
