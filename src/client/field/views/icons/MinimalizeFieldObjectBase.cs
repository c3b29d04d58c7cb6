using System.Numerics;

namespace Verdanth;

/// <summary>
/// The icon that replaces a map object when the camera is far away. The colour of its rim usually shows whether the owner is an ally or an
/// opponent of the player.
/// </summary>
public class MinimalizeFieldObjectBase : Component
{
    private const string FireTemplate = "IconFire";

    // The flames over the icon; null while the object does not burn.
    private SceneObject? _fire;

    [Required]
    private WorldSprite _renderer;
    private Map<ERelationship, Color> _spriteRendererColor = [];
    private float _initialScale = 1;

    /// <summary>
    /// A number that all icons of a kind share, such as those of troops. `FieldObjectScaler` finds the icon's size by it.
    /// </summary>
    public int TemplateIdentifier { get; private set; }

    /// <summary>The icon's height at its present size, in map units.</summary>
    public float Height => (_renderer.Sprite?.Size.Y ?? 0) / WorldSprite.PointsToUnit * Owner.LocalScale.Y;

    /// <summary>The distance from the icon's position down to its lower edge, in map units.</summary>
    public float Depth => Height * (_renderer.Sprite?.Pivot.Y ?? 0.5f);

    protected FieldObjectCommon? FieldObject { get; private set; }
    protected WorldSprite Renderer => _renderer;

    /// <summary>Shows an object's icon. If `one` is null, the icon stays as it is.</summary>
    public virtual void Initialize(FieldObjectCommon? one)
    {
        FieldObject = one;
        FitFire();
        UpdateSpriteColor();
        ApplyScale();
    }

    public void UpdateSpriteColor()
    {
        if (FieldObject is not null)
            _renderer.Banner = GetColor(FieldObject);
    }

    public virtual void ApplyScale()
    {
        var size = _initialScale * FieldObjectManager.Instance.Scaler.GetScaleFactor(TemplateIdentifier);
        Owner.LocalScale = new Vector3(new Vector2(size), 1);
    }

    /// <summary>Shows or removes the flames over the icon. They must be removed before the icon is kept for reuse.</summary>
    public void ShowFire(bool burns)
    {
        if (burns == _fire is not null)
            return;
        if (_fire is not null)
            ObjectPool.Keep(_fire);
        _fire = burns ? ObjectPool.Take(FireTemplate, Owner) : null;
        FitFire();
    }

    // Draws the flames in the same layer as the icon, and as wide as the icon.
    private void FitFire()
    {
        if (_fire is null || _renderer.Sprite is not { } icon)
            return;
        _fire.LocalScale = new Vector3(new Vector2(icon.Drawn.Width / 2 / WorldSprite.PointsToUnit), 1);
        foreach (var part in _fire.FindAllBelow<WorldDrawn>())
            part.SortingLayer = _renderer.SortingLayer;
    }

    protected virtual Color GetColor(FieldObjectCommon one) => GetColor(RelationshipHelper.GetShownRelationship(one));

    protected Color GetColor(ERelationship side) => _spriteRendererColor.Get(side, Color.White);
}

/// <summary>A city's icon. The icon of the leader of the player's alliance has a colour of its own.</summary>
public sealed class MinimalizeFieldObjectCity : MinimalizeFieldObjectBase
{
    private Color _allianceLeaderColor = Color.White;

    // A glow around the player's own city on the map at the farthest zoom, so that the city is easily found among mountains and clouds.
    [Required]
    private WorldSprite _halo;

    // The icon's layer, and its order within the layer, as the template has them; null before the icon is first used.
    private (string Layer, int Order)? _usualOrder;

    /// <summary>
    /// Shows a city's icon. The icon of the player's own city covers all that stands near it, even the markers on the map at the farthest
    /// zoom.
    /// </summary>
    public override void Initialize(FieldObjectCommon? one)
    {
        if (one is FieldObjectCity city)
            Renderer.Sprite = City.GetPicture(city, "small");
        var own = _usualOrder ??= (Renderer.SortingLayerName, Renderer.SortingOrder);
        (Renderer.SortingLayerName, Renderer.SortingOrder) = one is FieldObjectCity { IsMyCity: true } ? ("Fog", 20) : own;
        base.Initialize(one);
    }

    public override void ApplyScale()
    {
        base.ApplyScale();
        _halo.Owner.Active = FieldObject is FieldObjectCity { IsMyCity: true } && CameraManager.Instance.IsFilterView;
    }

    protected override Color GetColor(FieldObjectCommon one) =>
        one is FieldObjectCity { IsMyCity: false } city && AllianceManager.IsMyAllianceLeader(city.CharacterId)
            ? _allianceLeaderColor
            : base.GetColor(one);
}

/// <summary>The icon of a gather point. Each kind has its own picture.</summary>
public sealed class MinimalizeFieldObjectGather : MinimalizeFieldObjectBase
{
    public override void Initialize(FieldObjectCommon? one)
    {
        base.Initialize(one);
        if (
            one is FieldObjectGatherable place
            && GatherMiniIconResource.Instance.GetGatherObjectMiniIcon(
                place.GatherObjectType,
                TerrainManager.Instance.GroundAt(place.GetWorldPosition())
            )
                is { } icon
        )
            Renderer.Sprite = icon;
    }
}
