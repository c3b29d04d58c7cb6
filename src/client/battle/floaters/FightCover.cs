using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Measures what a sign on the screen (a number, a portrait or a banner) would hide of the fights, so that the sign can be moved to a free
/// position. Figures are measured once a frame, when the first sign asks. All areas are in pixels.
/// </summary>
public sealed class FightCover : RuntimePart
{
    // Numbers, portraits and banners may hide the lower part of a figure, up to this part of its height. They should hide nothing of a
    // single monster, whose face may reach down to its feet.
    private const float HideablePart = 0.3f;

    // Hiding a leader is as bad as hiding this many other figures.
    private const float LeaderWeight = 2;

    // What numbers, portraits and banners should not hide: figures, and the battle sign over a city, for which `Troop` is null.
    private readonly List<(Troop? Troop, Area Body, float Weight)> _bodies = [];
    private long _measuredAt = -1;

    // The list of the player's troops on the main screen.
    private UIAdvancedTroop? _troops;

    public static FightCover Current => Runtime.Part<FightCover>();

    /// <summary>The portraits of all fights that have one. Some may be hidden at the moment.</summary>
    public List<IBattlePortrait> Portraits { get; } = [];

    /// <summary>
    /// Returns the fraction of `sign` that would lie on figures. It can be more than 1 where figures stand behind one another.
    /// </summary>
    public float MeasureHidden(Lens lens, in Area sign)
    {
        Measure(lens);
        var hidden = 0f;
        foreach (var (_, body, weight) in _bodies)
            if (body.Overlaps(sign))
                hidden += weight * PartOf(sign, body);
        return hidden;
    }

    /// <summary>Returns the fraction of `sign` that would lie on portraits. The portrait `own` is not counted.</summary>
    public float MeasurePortraits(in Area sign, IBattlePortrait? own = null)
    {
        var hidden = 0f;
        foreach (var portrait in Portraits)
            if (portrait != own && portrait.Cover is { } cover && cover.Overlaps(sign))
                hidden += PartOf(sign, cover);
        return hidden;
    }

    /// <summary>Returns how far down `sign` must move to be clear of all portraits.</summary>
    public float DropBelowPortraits(in Area sign)
    {
        var free = sign;
        // Checks the portraits again and again, since there may be another one below the first.
        for (var i = 0; i < Portraits.Count; i++)
            foreach (var portrait in Portraits)
                if (portrait.Cover is { } cover && cover.Overlaps(free))
                    free = free with { Y = cover.Y - free.Height };
        return sign.Y - free.Y;
    }

    /// <summary>
    /// Whether `sign` would lie behind the main screen's buttons and bars, or partly outside the screen. `unit` is the size of a canvas
    /// unit in pixels.
    /// </summary>
    public bool IsBelowMenus(in Area sign, float unit) =>
        sign.X < 0
        || sign.Right > Screen.Size.X
        || HudRim.Covers(sign, unit)
        || _troops.OrNull()?.StepBeside(sign, 0) > 0
        || IndicatorManager.Instance.RaidBossBar is { ActiveInTree: true } bar && bar.MakeRect().OnScreen.Overlaps(sign);

    /// <summary>Returns the area of the screen that one of a troop's figures covers when it stands in its slot.</summary>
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

    /// <summary>Returns the part of the screen that a part of the map covers.</summary>
    public static Area OnScreen(Lens lens, in Area ground) =>
        Area.Between(lens.ToScreen(new Vector3(ground.Min, 0)), lens.ToScreen(new Vector3(ground.Max, 0)));

    /// <summary>Returns how much of `sign` lies on `other`, from 0 to 1.</summary>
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
            var legsPart = troop.GetAppearanceType() == EAppearanceType.SingleMonster ? 0 : HideablePart;
            foreach (var figure in shown.AllTroopers)
            {
                var body = FindBody(lens, troop, figure);
                var legs = body.Height * legsPart;
                _bodies.Add((troop, body with { Y = body.Y + legs, Height = body.Height - legs }, figure.Leads ? LeaderWeight : 1));
            }
        }
    }
}
