using System.Numerics;

namespace Verdanth;

// The flight of a nest's dragon: down from the top of its nest to fight, and back there when it has won.
public sealed partial class RaidBoss
{
    /// <summary>Seconds that the dragon flies between the top of its nest and where it fights.</summary>
    public const float FlightSeconds = 1.3f;

    // The dragon flies in an arch from its nest to where it fights. In the middle, it is this far above the straight line, in formation
    // units.
    private const float FlightRise = 5;

    // On its way down, the dragon at first looks to the same side as on its nest. It turns to its enemy when only this part of the way is
    // left.
    private const float TurnsAt = 0.8f;

    // Where the dragon is on its flight: 1 is on top of its nest, 0 where it fights.
    private float _aloft;

    // The vertical scale of the dragon's body where it fights.
    private float _ownScale;

    /// <summary>True only once the dragon has landed where it fights.</summary>
    public override bool HasComeUp => _aloft == 0 && base.HasComeUp;

    private FieldObjectNestBand? Band => FieldObjectData as FieldObjectNestBand;

    private (Vector3 Place, float Scale)? Perch =>
        Band is { } band ? FieldObjectManager.Instance.GetFieldObject<NestPlace>(band.Nest.ViewId)?.Perch : null;

    // Puts a dragon that has just come out, or that flies home, on top of its nest.
    private void TakePlace(DragonBody body)
    {
        _ownScale = body.Owner.LocalScale.Y;
        _aloft = (IsNew || Band is { FliesHome: true }) && Perch is not null ? 1 : 0;
        if (_aloft == 0)
            Appear(body);
    }

    // Shows the dragon, and hides the one that is drawn on its nest.
    private void Appear(DragonBody body)
    {
        body.Owner.Active = true;
        Band?.Nest.OnLeft.Raise(true);
    }

    // Moves the dragon on its flight. Returns false when the dragon stands where it fights.
    private bool Fly(DragonBody body)
    {
        var fliesHome = Band is { FliesHome: true };
        if (_aloft == 0 && !fliesHome)
            return false;
        if (!body.Owner.Active)
        {
            Assets.Expect(DragonBody.Trunk);
            if (DragonBody.Trunk is { IsThere: false } && Assets.HurryExpected())
                return true;
        }
        if (_act != AnimationType.Move)
            Begin(body, AnimationType.Move);
        var step = (float)GameClock.Delta / FlightSeconds;
        _aloft = Perch is null ? 0 : Math.Clamp(_aloft + (fliesHome ? step : -step), 0, 1);
        body.IsRoused = HasStruck = false;
        body.LooksLeft = LooksLeft && !fliesHome && _aloft < TurnsAt;
        Place(body);
        if (!body.Owner.Active)
            Appear(body);
        if (_aloft == 0)
            Begin(body, AnimationType.Idle);
        return true;
    }

    private void Place(DragonBody body)
    {
        var (place, scale, rise) = (Model.Position, _ownScale, 0f);
        if (Perch is { } perch)
        {
            var part = Ease.InOutSine.Apply(_aloft);
            (place, scale) = (Vector3.Lerp(place, perch.Place, part), float.Lerp(scale, perch.Scale / Model.Scale.Y, part));
            rise = 4 * part * (1 - part) * FlightRise;
        }
        body.Owner.Position = place + new Vector3(0, rise * Size, 0);
        body.Owner.LocalScale = body.Owner.LocalScale with { Y = scale };
        body.Height = rise * WorldSprite.PointsToUnit / scale;
    }
}
