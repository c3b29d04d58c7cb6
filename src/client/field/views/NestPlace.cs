using System.Numerics;

namespace Verdanth;

/// <summary>A nest. A dragon is seen on its nest, and flies down to fight in front of it (`RaidBoss`).</summary>
public sealed class NestPlace : PlaceView
{
    // The position of the dragon's feet from the nest's position, in points of the dragon's drawing.
    private static readonly Vector2 PerchPlace = new(0, 44.5f);

    // The dragon on its nest and the flying dragon have different pictures. With both pictures at the same scale, the dragon on its nest is
    // this many times as large as the flying one.
    private const float PerchedSize = 0.72f;

    // The dragon on its nest. The sprite is null for other nests, whose monsters stay inside.
    [Required]
    private WorldSprite _dragon;

    /// <summary>
    /// The position of the dragon's feet on its nest, and the scale at which the flying dragon is as large as the one on the nest. Null if
    /// no dragon is seen here.
    /// </summary>
    public (Vector3 Place, float Scale)? Perch =>
        _dragon.Sprite is null || GetVisualState() != EVisualState.ZoomInOut
            ? null
            : (_dragon.Owner.ToWorldPoint(new Vector3(PerchPlace / WorldSprite.PointsToUnit, 0)), _dragon.Owner.Scale.Y * PerchedSize);

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        _dragon.Sprite = FieldSprites.Get($"{FieldObjectPictures.GetPath(data)}-dragon");
        _dragon.Owner.Active = false;
        if (_dragon.Sprite is null || View.Sprite is not { } drawn || data is not FieldObjectMonsterNest nest)
            return;
        // The dragon is drawn at the scale of the nest.
        var size = View.Size.X * WorldSprite.PointsToUnit / drawn.Size.X;
        _dragon.Owner.LocalScale = new Vector3(size, size, 1);
        _dragon.Owner.Active = !nest.IsLeft;
        nest.OnLeft.Listen(Use, isLeft => _dragon.Owner.Active = !isLeft);
    }
}
