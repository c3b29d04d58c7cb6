using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The ground that a map object keeps free around it. It is only there while the player places something on the map: then everybody sees
/// the rings, and whoever is placed knows what it touches.
/// </summary>
public sealed class FieldObjectCollision : Component
{
    private static readonly int Mask = Layers.Mask("FieldObjectCollision");

    [Required]
    private AreaCircle _collider = null!;
    private WorldRing? _renderer;

    private FieldObjectBase? View => FindAbove<FieldObjectBase>();

    public float ColliderRadius => _collider.Radius;

    /// <summary>The views whose ground this one touches.</summary>
    public IEnumerable<FieldObjectBase> Touched =>
        _collider.Touched.Select(static shape => shape.FindAbove<FieldObjectBase>()).OfType<FieldObjectBase>();

    public void SetCollisionColor(Color color)
    {
        if (_renderer is not null)
            _renderer.Color = color;
    }

    /// <summary>Kinds that nobody has measured have no ring.</summary>
    protected override void OnActivated()
    {
        if (View is not { } view)
            return;
        _collider.ContactLayers = Mask;
        _collider.Radius = view.CollisionRadius;
        if (_renderer is null)
            return;
        _renderer.Radius = view.CollisionRadius;
        _renderer.Color = Color.White;
        _renderer.Enabled = view.FieldObjectData?.GetSizeNode(EFieldObjectSizeType.Collision)?.ShowBoundary ?? false;
    }
}
