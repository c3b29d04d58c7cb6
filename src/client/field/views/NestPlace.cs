using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A nest. A dragon sits on its own, and flies down from there to fight before it (`RaidBoss`).</summary>
public sealed class NestPlace : PlaceView
{
    // Points of the nest's drawing from its place up to the dragon's feet, and how large the dragon is drawn there beside the pieces that fly.
    private static readonly Vector2 PerchPlace = new(0, 44.5f);
    private const float PerchedSize = 0.72f;

    /// <summary>Those who live in other nests stay inside.</summary>
    [Required]
    private WorldSprite _dragon = null!;

    /// <summary>Where the dragon's feet are on top of it, and the scale of who is as large as it looks there. Null while none can be seen there.</summary>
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
        // As large as the points of the nest's own drawing.
        var size = View.Size.X * WorldSprite.PointsToUnit / drawn.Size.X;
        _dragon.Owner.LocalScale = new Vector3(size, size, 1);
        _dragon.Owner.Active = !nest.IsLeft;
        nest.OnLeft.Listen(Use, isLeft => _dragon.Owner.Active = !isLeft);
    }
}
