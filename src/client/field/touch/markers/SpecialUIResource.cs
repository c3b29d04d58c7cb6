using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The marks on the map's ground: their templates, colours and fades.</summary>
public sealed class SpecialUIResource : AssetSingleton<SpecialUIResource>
{
    private Map<ERelationship, Color> _pathDrawerColor = [];

    [Required]
    public AssetRef<Template> SpatialPathUITemplate { get; private set; }

    [Required]
    public AssetRef<Template> SpatialPathPreviewUITemplate { get; private set; }

    [Required]
    public AssetRef<Template> SelectorTemplate { get; private set; }

    [Required]
    public AssetRef<Template> LongPressTemplate { get; private set; }

    [Required]
    public AssetRef<Template> FieldSelectorTemplate { get; private set; }

    /// <summary>Seconds.</summary>
    public float FadeInTime { get; private set; } = 0.2f;
    public float FadeOutTime { get; private set; } = 0.2f;

    public Color GetRelationshipPathColor(ERelationship relationship) => _pathDrawerColor.Get(relationship, Color.White);
}
