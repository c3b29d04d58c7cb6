using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What hangs over the world: how each kind looks, and what opens and closes it.</summary>
public sealed class UIFloatingResource : AssetSingleton<UIFloatingResource>
{
    /// <summary>One kind.</summary>
    [Inline]
    public sealed class UIFloatingResourceData
    {
        [Required]
        private AssetRef<Template> _assetAddress;

        /// <summary>Higher covers lower.</summary>
        public int SortingOrder { get; private set; }

        /// <summary>It stays when its target is hidden.</summary>
        public bool IgnoreFloatableActiveChange { get; private set; }

        /// <summary>`OnTheFog_WhenFogCleared` lies over the fog as soon as that has gone from its target.</summary>
        public EFloatingTargetCanvas TargetCanvas { get; private set; }

        /// <summary>Seconds after which it closes by itself; 0 for never.</summary>
        public float Duration { get; private set; }

        public UIFloatingEventDictionary OpenEvent { get; private set; } = new();
        public UIFloatingEventDictionary CloseEvent { get; private set; } = new();

        public string AssetAddress => _assetAddress.Address;
    }

    private Map<EFloatingId, UIFloatingResourceData> _floatingUIDataMap = [];
    private Map<ERelationship, Color> _cityNameColor = [],
        _troopNameColorMap = [];
    private Map<ERelationship, AssetRef<Sprite>> _collectorRelationshipIconMap = [],
        _commanderPortraitFrameMap = [];

    [Required]
    private AssetRef<Sprite> _strangersFoeFrame;

    /// <summary>A fight counts as over this many seconds after its last blow.</summary>
    public float TroopBattleEndDurationFromLastDamage { get; private set; } = 5;

    public Map<EFloatingId, UIFloatingResourceData> FloatingUIDataMap => _floatingUIDataMap;

    public UIFloatingResourceData? GetFloatingResourceData(EFloatingId id) => _floatingUIDataMap.Get(id);

    [Listed]
    public int GetSortingOrder(EFloatingId id) => _floatingUIDataMap.Get(id)?.SortingOrder ?? 0;

    public Color GetCityNameColor(ERelationship type) => _cityNameColor.Get(type, Color.White);

    public Color GetTroopNameColor(ERelationship type) => _troopNameColorMap.Get(type, Color.White);

    public Sprite? GetCollectorRelationshipIcon(ERelationship type) => SpriteOf(_collectorRelationshipIconMap.Get(type));

    public Sprite? GetTroopPortraitFrameSprite(ERelationship type) => SpriteOf(_commanderPortraitFrameMap.Get(type));

    /// <summary>Of two strangers who fight each other one wears it, as his army does its colour.</summary>
    public Sprite? StrangersFoeFrame => SpriteOf(_strangersFoeFrame);

    // All of them are there when the first one is asked for.
    protected override void OnInitialize()
    {
        foreach (var row in _floatingUIDataMap.Values)
            Assets.Prepare<Template>(row.AssetAddress).EndWith(_disposables);
        foreach (var sprite in _collectorRelationshipIconMap.Values.Concat(_commanderPortraitFrameMap.Values).Append(_strangersFoeFrame))
            Assets.Load<Sprite>(sprite.Address).EndWith(_disposables);
        ReportUnansweredConditions();
    }

    // Such a row would never open, and nobody would know why.
    private void ReportUnansweredConditions()
    {
        foreach (var (id, row) in _floatingUIDataMap)
        {
            var events = Enum.GetValues<EFloatingEventTriggerType>()
                .SelectMany(trigger => new[] { row.OpenEvent.Get(trigger), row.CloseEvent.Get(trigger) });
            var conditions = events
                .OfType<UIFloatingEvent>()
                .SelectMany(static one => one.FloatingConditionsList)
                .SelectMany(static list => list);
            foreach (var type in conditions.Select(static condition => condition.Type).Distinct())
                if (!FloatingFacts.Current.IsAnswered(type))
                    Log.Error($"No feature answers the condition {type} of the floating interface {id}");
        }
    }

    private static Sprite? SpriteOf(AssetRef<Sprite> one)
    {
        if (one.Address is not { Length: > 0 } address)
            return null;
        using var sprite = Assets.Get<Sprite>(address);
        return sprite.Value;
    }
}
