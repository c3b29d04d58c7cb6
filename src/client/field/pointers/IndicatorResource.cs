namespace Verdanth;

/// <summary>What happens when troops are dropped on a target.</summary>
public enum EInteractionType
{
    EInteractionBattle,
    EInteractionWait,
    EInteractionReturn,
    EInteractionGarrison,
    EInteractionGather,
}

/// <summary>
/// The templates of the arrows, badges, pins and hands that show the player where something is, and their icons and colours for each kind
/// of target.
/// </summary>
public sealed class IndicatorResource : AssetSingleton<IndicatorResource>
{
    private Map<EInteractionType, AssetRef<Sprite>> IndicatorIconMap = [];
    private EInteractionType DefaultIndicator = EInteractionType.EInteractionWait;
    private Map<EFieldObjectType, Interactions> IndicatorTypeMap = [];

    /// <summary>What happens when troops are dropped on one kind of object, by the object's relationship to the player.</summary>
    [Inline]
    public sealed class Interactions
    {
        public EInteractionType? None,
            Me,
            Ally,
            Others;

        public EInteractionType? Get(ERelationship relationship) =>
            relationship switch
            {
                ERelationship.None => None,
                ERelationship.Me => Me,
                ERelationship.Ally => Ally,
                _ => Others,
            };
    }

    [Required]
    public AssetRef<Template> MyVillageIndicatorTemplate { get; private set; }

    [Required]
    public AssetRef<Template> FieldInteractionIndicatorTemplate { get; private set; }

    [Required]
    public AssetRef<Template> FieldSelectorPinTemplate { get; private set; }

    [Required]
    public AssetRef<Template> FXIndicatorTargetReady { get; private set; }

    [Required]
    public AssetRef<Template> FXIndicatorTargetPoint { get; private set; }

    [Required]
    public AssetRef<Template> QuestIndicatorTemplate { get; private set; }

    [Required]
    public AssetRef<Template> QuestEffectTemplate { get; private set; }

    [Required]
    public AssetRef<Template> FieldObjectRaidBossHpTemplate { get; private set; }

    /// <summary>The colours of the ring around the target of a drag, by the target's relationship to the player.</summary>
    public Map<ERelationship, Color> DragActionColor { get; private set; } = [];

    /// <summary>The colours of the flash where the player lets go of dragged troops, by the target's relationship to the player.</summary>
    public Map<ERelationship, Color> DragAndDropActionColor { get; private set; } = [];

    public EInteractionType GetInteractionType(EFieldObjectType kind, ERelationship relationship) =>
        IndicatorTypeMap.Get(kind)?.Get(relationship) ?? DefaultIndicator;

    public Sprite? GetIcon(EInteractionType type) => FieldSprites.Get(IndicatorIconMap.Get(type).Address);
}
