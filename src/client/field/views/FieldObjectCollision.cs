using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The ground that a map object keeps free around it. It is only there while the player places something on the map: then everybody sees
/// the rings, and whoever is placed knows what it touches.
/// </summary>
public sealed class FieldObjectCollision : Component
{
    private WorldRing? _renderer;

    private FieldObjectBase? View => FindAbove<FieldObjectBase>();

    /// <summary>
    /// Whether a circle touches the ground of any object in view but one. The rings that it touches turn red, the others white.
    /// </summary>
    public static bool MarkTouched(Vector2 centre, float radius, FieldObjectCommon? except)
    {
        var touchesAny = false;
        foreach (var view in FieldObjectManager.Instance.FieldObjects.Values)
        {
            if (view.FieldObjectData is not { } one || one == except || !GroundRules.KeepsGround(one.FieldObjectType))
                continue;
            var touches = Vector2.Distance(centre, one.GetWorldPosition()) < radius + one.GetSize(EFieldObjectSizeType.Collision);
            view.FieldObjectCollision.SetCollisionColor(
                touches ? TerritoryResource.Instance.UnavailableAreaColor.WithAlpha(1) : Color.White
            );
            touchesAny |= touches;
        }
        return touchesAny;
    }

    public void SetCollisionColor(Color color)
    {
        if (_renderer is not null)
            _renderer.Color = color;
    }

    /// <summary>Kinds that nobody has measured have no ring.</summary>
    protected override void OnActivated()
    {
        if (_renderer is null || View is not { } view)
            return;
        _renderer.Radius = view.FieldObjectData?.GetSize(EFieldObjectSizeType.Collision) ?? 0;
        _renderer.Color = Color.White;
        _renderer.Enabled = view.FieldObjectData?.GetSizeNode(EFieldObjectSizeType.Collision)?.ShowBoundary ?? false;
    }
}
