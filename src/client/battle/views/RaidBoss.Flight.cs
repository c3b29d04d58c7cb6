using System.Numerics;
using Engine;

namespace Verdanth;

// A nest's dragon comes down from the top of it to fight, and flies back there when it has won.
public sealed partial class RaidBoss
{
    /// <summary>From the top of its nest to where it fights.</summary>
    public const float FlightSeconds = 1.3f;

    // In units of the formation, so far above the straight way it flies in the middle.
    private const float FlightsRise = 5;

    // While so much of its way is left it looks as it did on its nest.
    private const float LooksAhead = 0.8f;

    // Of its way: 1 on top of its nest, 0 where it fights.
    private float _aloft;
    private float _ownScale;

    /// <summary>It has alighted where it fights.</summary>
    public override bool HasComeUp => _aloft == 0 && base.HasComeUp;

    private FieldObjectNestBand? Band => FieldObjectData as FieldObjectNestBand;

    private (Vector3 Place, float Scale)? Perch =>
        Band is { } band ? FieldObjectManager.Instance.GetFieldObject<NestPlace>(band.Nest.ViewId)?.Perch : null;

    // Who has just come out of its nest sits on that, and who is on its way back there.
    private void TakePlace(DragonBody body)
    {
        _ownScale = body.Owner.LocalScale.Y;
        _aloft = (IsNew || Band is { FliesHome: true }) && Perch is not null ? 1 : 0;
        if (_aloft == 0)
            Appear(body);
    }

    // In place of the one that is drawn on the nest.
    private void Appear(DragonBody body)
    {
        body.Owner.Active = true;
        Band?.Nest.OnLeft.Raise(true);
    }

    /// <summary>False when it stands where it fights.</summary>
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
        body.LooksLeft = LooksLeft && !fliesHome && _aloft < LooksAhead;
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
            rise = 4 * part * (1 - part) * FlightsRise;
        }
        body.Owner.Position = place + new Vector3(0, rise * Size, 0);
        body.Owner.LocalScale = body.Owner.LocalScale with { Y = scale };
        body.Height = rise * WorldSprite.PointsToUnit / scale;
    }
}
