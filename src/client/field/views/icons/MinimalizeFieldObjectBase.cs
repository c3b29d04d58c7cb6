using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The small picture that stands for a map object far out, with a rim in the colour of its owner's side.</summary>
public class MinimalizeFieldObjectBase : Component
{
    private const string FireTemplate = "IconFire";

    // Null while what it stands for does not burn.
    private SceneObject? _fire;

    [Required]
    private WorldSprite _renderer = null!;
    private Map<ERelationship, Color> _spriteRendererColor = [];
    private float _initialScale = 1;

    /// <summary>By which the scaler knows icons of this template.</summary>
    public int TemplateIdentifier { get; private set; }

    /// <summary>In map units, at its present size.</summary>
    public float Height => (_renderer.Sprite?.Size.Y ?? 0) / WorldSprite.PointsToUnit * Owner.LocalScale.Y;

    /// <summary>From its place down to its lower edge, in map units.</summary>
    public float Depth => Height * (_renderer.Sprite?.Pivot.Y ?? 0.5f);

    protected FieldObjectCommon? FieldObject { get; private set; }
    protected WorldSprite Renderer => _renderer;

    /// <summary>Null binds nothing, and the icon keeps its look.</summary>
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

    /// <summary>To be put out before its view goes back to its pool.</summary>
    public void ShowFire(bool burns)
    {
        if (burns == _fire is not null)
            return;
        if (_fire is not null)
            ObjectPool.Keep(_fire);
        _fire = burns ? ObjectPool.Take(FireTemplate, Owner) : null;
        FitFire();
    }

    // Above the icon, in whatever layer that is, and as wide.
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

/// <summary>A city's icon. The leader of the player's alliance stands out among its members.</summary>
public sealed class MinimalizeFieldObjectCity : MinimalizeFieldObjectBase
{
    private Color _allianceLeaderColor = Color.White;

    /// <summary>Around the player's own on the plan of the world, where it is looked for among mountains and clouds.</summary>
    [Required]
    private WorldSprite _halo = null!;
    private (string Layer, int Order)? _place;

    /// <summary>The player's own covers everything that stands near it, markers on the plan of the world too.</summary>
    public override void Initialize(FieldObjectCommon? one)
    {
        if (one is FieldObjectCity city)
            Renderer.Sprite = City.GetPicture(city, "small");
        var own = _place ??= (Renderer.SortingLayerName, Renderer.SortingOrder);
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

/// <summary>A gather point's: each kind has its own picture.</summary>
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
