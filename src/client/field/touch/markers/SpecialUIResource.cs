using Engine;
using NetworkMessage;

namespace Verdanth;

/// The marks on the map's ground: their templates, colours and fades.
public sealed class SpecialUIResource : AssetSingleton<SpecialUIResource>
{
    private Map<ERelationship, Color> _pathDrawerColor = [];

    [Required] public AssetRef<Template> SpatialPathUITemplate { get; private set; }
    [Required] public AssetRef<Template> SpatialPathPreviewUITemplate { get; private set; }
    [Required] public AssetRef<Template> SelectorTemplate { get; private set; }
    [Required] public AssetRef<Template> LongPressTemplate { get; private set; }
    [Required] public AssetRef<Template> FieldSelectorTemplate { get; private set; }

    /// Seconds.
    public float FadeInTime { get; private set; } = 0.2f;
    public float FadeOutTime { get; private set; } = 0.2f;

    public Color GetRelationshipPathColor(ERelationship relationship) => _pathDrawerColor.Get(relationship, Color.White);
}
