using System.Numerics;

namespace Verdanth;

/// <summary>
/// The ways in which a figure leaves its troop: it falls, flees, goes into a city or steps behind another figure. Each ends in the figure's
/// pool.
/// </summary>
public sealed class TrooperExit(Trooper man, WorldSprite sprite)
{
    /// <summary>How fast a figure walks into a gate, in formation units a second.</summary>
    public const float EnterSpeed = 8;

    /// <summary>From a figure to where it hides another one behind it, in formation units.</summary>
    public static readonly Vector2 BehindHim = new(0, 0.2f);

    // The drawings of two figures that fall in their own way: a boulder breaks, and an ogre falls like a giant.
    private const string Boulder = "boulder";
    private const string Ogre = "ogre";

    // A body is long, like a beast's, when its width is more than this times its height.
    private const float LongBody = 1.1f;

    // Formation units a second.
    private const float FleeSpeed = 11;

    private const float FleeSeconds = 2.4f;

    // Degrees by which a figure that flees turns to either side, at most.
    private const float FleeAside = 24;

    // Where a figure that flees goes behind trees, and where it begins to fade, as fractions of its way.
    private const float HiddenFrom = 0.35f;
    private const float FadesFrom = 0.7f;

    // The sorting order of a figure that flees among trees.
    private const int BelowTrees = -23;

    // A figure that goes into a gate or behind another figure begins to fade this far before its goal, in formation units.
    private const float FadesBeforeGate = 4.5f;
    private const float FadesBeforeOther = 0.5f;

    /// <summary>Lets the figure fall: it is thrown back, and lies for a while.</summary>
    public void Fall()
    {
        if (man.Who == Boulder)
        {
            Leave();
            SkillManager.Instance.PlayEffect("BoulderBreaks", man.Owner.Position, scale: man.Owner.Scale.X / Troop.ZoomFactor);
            man.Keep();
            return;
        }
        // A figure with a long body is a beast, and has no arms to drop. A dragon has no drawing here: its fall is that of its
        // `DragonBody`.
        var isLong = sprite.Sprite?.Drawn is not { } body || body.Width > body.Height * LongBody;
        if (!isLong && !man.Wades)
            man.ShowEffect("Trooper_Common_Arms");
        // A stage's boss falls like a giant, too: he has last words, and lies there until they have been read.
        var isGiant = man.Who == Ogre || man.IsStagesBoss;
        var back = Leave();
        man.SetPauseAnim(true);
        // The fall is drawn with the head to the left, and mirrored for the other side. The side is chosen at random, but a giant always
        // falls away from its enemies.
        var isDrawn = FieldSprites.GetFigure(man.Who, "fall", Figure.Sideways).Count > 0;
        if (isDrawn)
            man.Show(
                "fall",
                (isGiant ? back.X > 0 : Chance.Unit() < 0.5f) ? TroopAppearance.DirectionCount - Figure.Sideways : Figure.Sideways
            );
        var fall = new TrooperFall(man.Owner, sprite, back, isDrawn, isLong, isGiant);
        man.EndWith(fall.Seconds, fall.Show, man.Keep);
    }

    /// <summary>Lets the figure run from the enemy until it is out of sight.</summary>
    public void Flee()
    {
        var way = TroopAppearance.Turned(Leave(), (int)Chance.Between(-FleeAside, FleeAside));
        WalkOff(way * (FleeSpeed * FleeSeconds), FleeSeconds, 1 - FadesFrom, HiddenFrom);
    }

    /// <summary>
    /// Lets the figure walk through the gate of a city or another place, and to a city's gate by the lane. Returns the seconds that this
    /// takes, which are at least `leastSeconds`.
    /// </summary>
    public float GoIn(Gateway way, float leastSeconds)
    {
        var unit = man.Owner.Parent?.Scale.X ?? 1;
        var (toLane, toGate) = (way.Lane - MathUtil.SwizzleXY(man.Owner.Position), way.Gate - way.Lane);
        if (toGate == Vector2.Zero)
            return WalkOffTo(way.Gate, leastSeconds, FadesBeforeGate);
        man.LeaveTroop();
        var length = toLane.Length() + toGate.Length();
        var seconds = MathF.Max(leastSeconds, length / unit / EnterSpeed);
        var inLane = seconds * toGate.Length() / length;
        Walk(toLane, seconds - inLane, null, () => WalkOff(toGate, inLane, FadesBeforeGate * unit / toGate.Length()));
        return seconds;
    }

    /// <summary>Lets the figure step behind another one, which hides it.</summary>
    public void HideBehind(Trooper other) =>
        WalkOffTo(MathUtil.SwizzleXY(other.Owner.Position) + BehindHim * other.Owner.Scale.Y, 0, FadesBeforeOther);

    // Lets the figure walk to a position on the map and fade there. Returns the seconds that this takes.
    private float WalkOffTo(Vector2 place, float leastSeconds, float fadesBefore)
    {
        var unit = man.Owner.Parent?.Scale.X ?? 1;
        man.LeaveTroop();
        var way = place - MathUtil.SwizzleXY(man.Owner.Position);
        var length = way.Length() / unit;
        var seconds = MathF.Max(leastSeconds, length / EnterSpeed);
        WalkOff(way, seconds, fadesBefore / length);
        return seconds;
    }

    // Lets the figure walk away, fade on the last fraction `fadingPart` of its way, and go behind trees after the fraction `hiddenFrom`.
    private void WalkOff(Vector2 way, float seconds, float fadingPart, float hiddenFrom = 1)
    {
        Walk(way, seconds, Fade, man.Keep);

        void Fade(float part)
        {
            sprite.Alpha = MathF.Min(1, (1 - part) / fadingPart);
            if (part > hiddenFrom)
                sprite.SortingOrder = BelowTrees;
        }
    }

    private void Walk(Vector2 way, float seconds, Action<float>? show, Action end)
    {
        var from = man.Owner.Position;
        // The troop may be paused, and its figures with it. This figure has left the troop, so nothing would end its pause later.
        man.SetPauseAnim(false);
        man.Show("walk", TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(Vector2.Zero, way)));
        man.EndWith(
            seconds,
            part =>
            {
                man.Owner.Position = from + new Vector3(way * part, 0);
                show?.Invoke(part);
            },
            end
        );
    }

    // Takes the figure out of its troop, with a little dust on land. Returns the direction away from the enemy, one formation unit long.
    private Vector2 Leave()
    {
        if (!man.Wades)
            man.ShowEffect("Trooper_Common_Dead");
        var back = -TroopAppearance.Turned(Vector2.UnitY, man.Degrees);
        var unit = man.Owner.Parent?.Scale.X ?? 1;
        man.LeaveTroop();
        return back * unit;
    }
}
