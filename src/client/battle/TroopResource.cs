using DataCenter;

namespace Verdanth;

/// <summary>What troops look like wherever they are shown: templates, formations, icons and colours.</summary>
public sealed class TroopResource : AssetSingleton<TroopResource>
{
    private static readonly Color Magenta = new(1, 0, 1, 1);

    private Map<EFieldObjectType, AssetRef<Template>> _troopAssetDictionary = [];
    private Map<TroopState, Sprite> _stateIcon = [];
    private Map<ESkillRangeType, Sprite> _skillRange = [];
    private Map<EUnitCategory, Sprite> _categoryIconSprite = [];
    private Map<ERelationship, Color> _campColor = [];
    private Map<EClientFieldType, Color> _campColorForNPC = [],
        _campColorForNPCBannerMan = [];
    private List<TroopCountColor> _hpColors = [];
    private Color _defaultColor = Color.White;
    private Sprite? _slightDamagedIcon,
        _slightDamagedCategoryIcon;
    private TroopFormationRules? _formations;

    [Required]
    public AssetRef<Template> TrooperTemplate { get; private set; }

    [Required]
    public AssetRef<Template> SkillRangeTemplate { get; private set; }

    /// <summary>When two strangers' troops fight each other, one of them has this colour, so that they can be told apart.</summary>
    public Color StrangersFoeColor { get; private set; } = Color.White;

    /// <summary>The colour on the ground below the player's own marching armies, which makes them stand out from grass.</summary>
    public Color OwnGroundColor { get; private set; } = Color.White;

    public Map<ERelationship, Color> SkillRangeColor { get; private set; } = [];

    // A touch selects a troop if it is within a circle around the troop. The circle's diameter is the length of the troop's formation plus
    // this, in formation units.
    public float SelectionEffectMargin { get; private set; } = 1.2f;

    /// <summary>The smallest diameter of a troop's touch circle, in formation units.</summary>
    public float MinTouchDiameterForTroop { get; private set; } = 3;

    public float ScaleFactorForTroopsTouch { get; private set; } = 0.9f;

    /// <summary>The rules by which troops form up. They are made on first use, since these settings are loaded before the tables.</summary>
    public TroopFormationRules Formations => _formations ??= new TroopFormationRules(DataContext.Tables.TroopFormation);

    /// <summary>Returns the template of the views that show this kind of object; null if the kind has none.</summary>
    public AssetRef<Template>? GetTroopObject(EFieldObjectType kind) =>
        _troopAssetDictionary.TryGetValue(kind, out var template) ? template : null;

    public Sprite? FindStateIcon(TroopState state) => _stateIcon.Get(state);

    [Listed]
    public Sprite? FindCategoryIconSprite(EUnitCategory category) => _categoryIconSprite.Get(category);

    public Sprite? GetSlightDamagedIcon() => _slightDamagedIcon;

    public Sprite? GetSlightDamagedCategoryIcon() => _slightDamagedCategoryIcon;

    public Sprite? GetSkillRange(ESkillRangeType type) => _skillRange.Get(type);

    /// <summary>Returns the colour of a health gauge that is filled to this fraction, from 0 to 1.</summary>
    public Color FindCountColor(double ratio)
    {
        foreach (var band in _hpColors)
            if (band.Min < ratio * 100 && ratio * 100 <= band.Max)
                return band.Color;
        return Color.White;
    }

    public Color GetCampColor(ERelationship relationship) => _campColor.Get(relationship, Magenta);

    public Color GetCampColor(ERelationship relationship, bool isNPC) =>
        isNPC && _campColorForNPC.TryGetValue(FieldManager.Instance.GetCurrFieldType(), out var color) ? color : GetCampColor(relationship);

    public Color GetCampColorForNPCBannerMan() => _campColorForNPCBannerMan.Get(FieldManager.Instance.GetCurrFieldType(), _defaultColor);

    protected override void OnInitialize() => _formations = null;

    /// <summary>The colour of a health gauge while more than `Min` and at most `Max` per cent of the soldiers are left.</summary>
    [Inline]
    public sealed class TroopCountColor
    {
        public double Min = double.NegativeInfinity;
        public double Max = double.PositiveInfinity;

        [Required]
        public Color Color;
    }
}
