/*
 * Finds a balloon's picture by mapping its type to a sprite name in an atlas, held from
 * initialization until release.
 */
using Engine;

namespace Verdanth;

/// The icons of balloons.
public sealed class BalloonsResource : AssetSingleton<BalloonsResource>
{
    private AssetRef<Atlas> _iconAtlas;
    private Map<BalloonIconType, string> _iconMap = new();
    private Atlas? _icons;

    /// <summary>
    /// Null when the map gives no name for the type, or while no atlas is held.
    /// </summary>
    public Sprite? GetBalloonIcon(BalloonIconType type) => _iconMap.Get(type) is { } name ? _icons?.Sprite(name) : null;

    protected override void OnInitialize() => _icons = Assets.Get<Atlas>(_iconAtlas.Address).EndWith(_disposables).Value;

    protected override void OnRelease() => _icons = null;
}
