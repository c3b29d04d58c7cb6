using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The icon that stands for a map object far out, in the colour of its owner's side.</summary>
public class MinimalizeFieldObjectBase : Component
{
    [Required]
    private WorldSprite _renderer = null!;
    private Map<ERelationship, Color> _spriteRendererColor = [];
    private float _initialScale = 1;

    /// <summary>By which the scaler knows icons of this template.</summary>
    public int TemplateIdentifier { get; private set; }

    /// <summary>In map units, at its present size.</summary>
    public float Height => (_renderer.Sprite?.Size.Y ?? 0) / WorldSprite.PointsToUnit * Owner.LocalScale.Y;

    protected FieldObjectCommon? FieldObject { get; private set; }
    protected WorldSprite Renderer => _renderer;

    /// <summary>Null binds nothing, and the icon keeps its look.</summary>
    public virtual void Initialize(FieldObjectCommon? one)
    {
        FieldObject = one;
        UpdateSpriteColor();
        ApplyScale();
    }

    public void UpdateSpriteColor()
    {
        if (FieldObject is not null)
            _renderer.Banner = GetColor(FieldObject);
    }

    public void ApplyScale() =>
        Owner.LocalScale = new Vector3(
            new Vector2(_initialScale * FieldObjectManager.Instance.Scaler.GetScaleFactor(TemplateIdentifier)),
            1
        );

    protected virtual Color GetColor(FieldObjectCommon one) => GetColor(RelationshipHelper.GetShownRelationship(one));

    protected Color GetColor(ERelationship side) => _spriteRendererColor.Get(side, Color.White);
}

/// <summary>A city's icon. The leader of the player's alliance stands out among its members.</summary>
public sealed class MinimalizeFieldObjectCity : MinimalizeFieldObjectBase
{
    private Color _allianceLeaderColor = Color.White;
    private (string Layer, int Order)? _place;

    /// <summary>The player's own covers everything that stands near it, markers on the plan of the world too.</summary>
    public override void Initialize(FieldObjectCommon? one)
    {
        var own = _place ??= (Renderer.SortingLayerName, Renderer.SortingOrder);
        (Renderer.SortingLayerName, Renderer.SortingOrder) = one is FieldObjectCity { IsMyCity: true } ? ("Fog", 20) : own;
        base.Initialize(one);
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
            && GatherMiniIconResource.Instance.GetGatherObjectMiniIcon(place.GatherObjectType) is { } icon
        )
            Renderer.Sprite = icon;
    }
}
