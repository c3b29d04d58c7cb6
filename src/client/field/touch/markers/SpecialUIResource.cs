namespace Verdanth;

/// <summary>The templates, colours and fading times of the lines and rings on the map's ground.</summary>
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

    /// <summary>Seconds in which a line on the ground, such as the one along a troop's path, fades in.</summary>
    public float FadeInTime { get; private set; } = 0.2f;

    /// <summary>Seconds in which a line on the ground, such as the one along a troop's path, fades out.</summary>
    public float FadeOutTime { get; private set; } = 0.2f;

    public Color GetRelationshipPathColor(ERelationship relationship) => _pathDrawerColor.Get(relationship, Color.White);
}
