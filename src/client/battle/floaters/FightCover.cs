using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>
/// What a fight covers of the screen, in pixels: numbers and portraits look here for places where they hide nobody. The figures are measured when
/// the first of a frame asks.
/// </summary>
public sealed class FightCover : RuntimePart
{
    // Of a man's height: legs may be hidden, heads may not. The face of a single monster may reach down to its feet.
    private const float Legs = 0.3f;

    // Who leads counts so much more than his men.
    private const float LeadersWorth = 2;

    // Without a troop it is the sign over a city.
    private readonly List<(Troop? Troop, Area Body, float Worth)> _bodies = [];
    private long _measuredAt = -1;

    // The list of the player's troops on the main screen.
    private UIAdvancedTroop? _troops;

    public static FightCover Current => Runtime.Part<FightCover>();

    /// <summary>Those that are shown.</summary>
    public List<IBattlePortrait> Portraits { get; } = [];

    /// <summary>The part of a sign there that would lie on figures; more where they stand behind one another.</summary>
    public float MeasureHidden(Lens lens, in Area sign)
    {
        Measure(lens);
        var hidden = 0f;
        foreach (var (_, body, worth) in _bodies)
            if (body.Overlaps(sign))
                hidden += worth * PartOf(sign, body);
        return hidden;
    }

    /// <summary>The same for portraits, but for the sign's own one.</summary>
    public float MeasurePortraits(in Area sign, IBattlePortrait? own = null)
    {
        var hidden = 0f;
        foreach (var portrait in Portraits)
            if (portrait != own && portrait.Cover is { } cover && cover.Overlaps(sign))
                hidden += PartOf(sign, cover);
        return hidden;
    }

    /// <summary>How far down a sign must move, so that no portrait lies over it.</summary>
    public float DropBelowPortraits(in Area sign)
    {
        var free = sign;
        // Below one there may be another.
        for (var i = 0; i < Portraits.Count; i++)
            foreach (var portrait in Portraits)
                if (portrait.Cover is { } cover && cover.Overlaps(free))
                    free = free with { Y = cover.Y - free.Height };
        return sign.Y - free.Y;
    }

    /// <summary>It would lie below what the main screen has along its edges, or not wholly on the screen.</summary>
    public bool IsBelowMenus(in Area sign, float unit) =>
        sign.X < 0
        || sign.Right > Screen.Size.X
        || HudRim.Covers(sign, unit)
        || _troops.OrNull()?.StepBeside(sign, 0) > 0
        || IndicatorManager.Instance.RaidBossBar is { ActiveInTree: true } bar && bar.MakeRect().OnScreen.Overlaps(sign);

    /// <summary>What one of a troop's figures covers when it stands in its slot.</summary>
    public static Area FindBody(Lens lens, Troop troop, Trooper figure)
    {
        var (body, model) = (figure.Body, troop.Centre);
        var moved = figure.Goal - MathUtil.SwizzleXY(figure.Owner.LocalPosition);
        var (middle, size) = (MathUtil.SwizzleXY(model.Position), model.Scale.X);
        return Area.Between(
            lens.ToScreen(new Vector3(middle + (body.Min + moved) * size, 0)),
            lens.ToScreen(new Vector3(middle + (body.Max + moved) * size, 0))
        );
    }

    /// <summary>What a part of the map covers.</summary>
    public static Area OnScreen(Lens lens, in Area ground) =>
        Area.Between(lens.ToScreen(new Vector3(ground.Min, 0)), lens.ToScreen(new Vector3(ground.Max, 0)));

    /// <summary>How much of a sign lies on something else, from 0 to 1.</summary>
    public static float PartOf(in Area sign, in Area other)
    {
        var common = sign.Intersect(other);
        return common.Width * common.Height / (sign.Width * sign.Height);
    }

    private void Measure(Lens lens)
    {
        if (_measuredAt == GameClock.Frame)
            return;
        _measuredAt = GameClock.Frame;
        _troops = UIAdvancedTroop.OfMainScreen;
        _bodies.Clear();
        var screen = Area.Between(default, Screen.Size);
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view is City { WarSign: { } sign })
                _bodies.Add((null, OnScreen(lens, sign), 1));
            if (view is not Troop { TroopAppearance: { } shown } troop || troop.FindCover(lens)?.Overlaps(screen) != true)
                continue;
            if (troop is RaidBoss boss)
            {
                _bodies.Add((troop, OnScreen(lens, boss.Body), 1));
                continue;
            }
            var legsPart = troop.GetAppearanceType() == EAppearanceType.SingleMonster ? 0 : Legs;
            foreach (var figure in shown.AllTroopers)
            {
                var body = FindBody(lens, troop, figure);
                var legs = body.Height * legsPart;
                _bodies.Add((troop, body with { Y = body.Y + legs, Height = body.Height - legs }, figure.Leads ? LeadersWorth : 1));
            }
        }
    }
}
