using Engine;
using NetworkMessage;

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

/// <summary>The templates of the pointers, and their icons and colours for each kind of target.</summary>
public sealed class IndicatorResource : AssetSingleton<IndicatorResource>
{
    private Map<EInteractionType, AssetRef<Sprite>> IndicatorIconMap = [];
    private EInteractionType DefaultIndicator = EInteractionType.EInteractionWait;
    private Map<EFieldObjectType, Interactions> IndicatorTypeMap = [];

    /// <summary>What a drop on one kind of object does, by the side to which the object belongs.</summary>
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

    /// <summary>The colours of the ring around a target, by the target's side.</summary>
    public Map<ERelationship, Color> DragActionColor { get; private set; } = [];

    /// <summary>The colours of the flash at a drop, by the target's side.</summary>
    public Map<ERelationship, Color> DragAndDropActionColor { get; private set; } = [];

    public EInteractionType GetInteractionType(EFieldObjectType kind, ERelationship relationship) =>
        IndicatorTypeMap.Get(kind)?.Get(relationship) ?? DefaultIndicator;

    public Sprite? GetIcon(EInteractionType type) => FieldSprites.Get(IndicatorIconMap.Get(type).Address);
}
