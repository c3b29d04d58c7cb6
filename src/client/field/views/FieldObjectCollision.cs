using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The ring around the ground that a map object keeps free. It is shown while the player places something on the map, and turns red when
/// the new thing would touch that ground.
/// </summary>
public sealed class FieldObjectCollision : Component
{
    private WorldRing? _renderer;

    private FieldObjectBase? View => FindAbove<FieldObjectBase>();

    /// <summary>
    /// Returns whether a circle touches the ground of any object on the map other than `except`. Each object shows its ground by a ring:
    /// those that the circle touches turn red, the others white.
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

    /// <summary>
    /// Gives the ring the radius of the ground that the object keeps free. The ring is only shown if the game's tables say so for this kind
    /// of object.
    /// </summary>
    protected override void OnActivated()
    {
        if (_renderer is null || View is not { } view)
            return;
        _renderer.Radius = view.FieldObjectData?.GetSize(EFieldObjectSizeType.Collision) ?? 0;
        _renderer.Color = Color.White;
        _renderer.Enabled = view.FieldObjectData?.GetSizeNode(EFieldObjectSizeType.Collision)?.ShowBoundary ?? false;
    }
}
