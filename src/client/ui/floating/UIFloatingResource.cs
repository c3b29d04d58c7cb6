namespace Verdanth;

/// <summary>The kinds of interface that hang over the world: how each looks, and what opens and closes it.</summary>
public sealed class UIFloatingResource : AssetSingleton<UIFloatingResource>
{
    /// <summary>One kind of floating interface.</summary>
    [Inline]
    public sealed class UIFloatingResourceData
    {
        [Required]
        private AssetRef<Template> _assetAddress;

        /// <summary>Interface with a higher order covers that with a lower one.</summary>
        public int SortingOrder { get; private set; }

        /// <summary>Whether the interface stays when its target is hidden.</summary>
        public bool IgnoreFloatableActiveChange { get; private set; }

        /// <summary>
        /// The canvas for the interface. `OnTheFog_WhenFogCleared` means above the fog as soon as the fog has gone from the target, and
        /// below it until then.
        /// </summary>
        public EFloatingTargetCanvas TargetCanvas { get; private set; }

        /// <summary>Seconds after which the interface closes by itself; 0 for never.</summary>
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

    /// <summary>Seconds after the last blow until a fight counts as over.</summary>
    public float TroopBattleEndDurationFromLastDamage { get; private set; } = 5;

    public Map<EFloatingId, UIFloatingResourceData> FloatingUIDataMap => _floatingUIDataMap;

    public UIFloatingResourceData? GetFloatingResourceData(EFloatingId id) => _floatingUIDataMap.Get(id);

    [Listed]
    public int GetSortingOrder(EFloatingId id) => _floatingUIDataMap.Get(id)?.SortingOrder ?? 0;

    public Color GetCityNameColor(ERelationship type) => _cityNameColor.Get(type, Color.White);

    public Color GetTroopNameColor(ERelationship type) => _troopNameColorMap.Get(type, Color.White);

    public Sprite? GetCollectorRelationshipIcon(ERelationship type) => SpriteOf(_collectorRelationshipIconMap.Get(type));

    public Sprite? GetTroopPortraitFrameSprite(ERelationship type) => SpriteOf(_commanderPortraitFrameMap.Get(type));

    /// <summary>
    /// The second portrait frame for troops of players outside the alliance. When two such troops fight each other, one of them has it.
    /// </summary>
    public Sprite? StrangersFoeFrame => SpriteOf(_strangersFoeFrame);

    // Loads the templates and pictures of every kind of floating interface before the first one is needed.
    protected override void OnInitialize()
    {
        foreach (var row in _floatingUIDataMap.Values)
            Assets.Prepare<Template>(row.AssetAddress).EndWith(_disposables);
        foreach (var sprite in _collectorRelationshipIconMap.Values.Concat(_commanderPortraitFrameMap.Values).Append(_strangersFoeFrame))
            Assets.Load<Sprite>(sprite.Address).EndWith(_disposables);
        ReportUnansweredConditions();
    }

    // Logs conditions that no feature evaluates. Such a condition never holds, so its row may never open or close, and nothing else would
    // tell why.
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
