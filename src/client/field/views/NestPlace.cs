using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A nest. A dragon sits on its own, and is gone from there while it fights before it.</summary>
public sealed class NestPlace : PlaceView
{
    // The dragon is hardly seen in two places.
    private const double FlightSeconds = 0.3;

    /// <summary>Those who live in other nests stay inside.</summary>
    [Required]
    private WorldSprite _dragon = null!;

    private readonly TweenSlot _flight = new();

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
        nest.OnLeft.Listen(Use, Fly);
    }

    private void Fly(bool isLeft)
    {
        var (from, to) = isLeft ? (1f, 0f) : (0f, 1f);
        _dragon.Owner.Active = true;
        _flight.Start(() =>
            Tween
                .Float(Use, () => _dragon.Alpha, alpha => _dragon.Alpha = alpha, to, FlightSeconds)
                .From(from)
                .OnEnd(() => _dragon.Owner.Active = !isLeft)
        );
    }
}
