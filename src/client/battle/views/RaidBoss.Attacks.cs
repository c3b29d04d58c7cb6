using System.Numerics;
using Engine;

namespace Verdanth;

// What the dragon's attacks do to those before it. Who of them is lost the server says; these are only thrown about. Places are in units of the
// formation, ahead of it and up the map.
public sealed partial class RaidBoss
{
    // Its flame begins no nearer than that, and sweeps at least so far.
    private const float NearestFlame = 11.5f;
    private const float LeastSweep = 9;
    private const float FarthestFlame = 34;

    // It passes over the ranks aslant, burns who stands so near to it, and throws him so far through the air.
    private const float FlameSlant = 2.2f;
    private const float FlameReach = 2.6f;
    private const float FlameToss = 5;

    // So far around it bushes burn down.
    private const float Scorches = 6;

    // So far below and above its place the ground burns.
    private const float FireBelow = 3.4f;
    private const float FireAbove = 5;

    // Of those whom it meets so many run, by so many units and for so many seconds.
    private const float Runners = 0.5f;
    private const float RunsAside = 5;
    private const float LeastRun = 7;
    private const float LongestRun = 12;
    private const float LeastFright = 1;
    private const float LongestFright = 1.8f;

    // How strongly it throws men, at its feet and for each unit farther away; and the pace in which the ground's shaking comes to them.
    private const float StampForce = 5.2f;
    private const float StampFades = 0.13f;
    private const float StampPace = 42;

    // It tears down there, and whom its paw meets flies so far. Others near it jump back.
    private const float ClawReach = 4.6f;
    private const float ClawToss = 7;
    private const float ClawFrightens = 17;
    private const float ClawForce = 1.6f;
    private const float LeastForce = 1;
    private static readonly Vector2 ClawPlace = new(9.4f, 0);

    // Who stands nearer to it is thrown through the air by its feet and its wings. Riders only stagger.
    private const float TossReach = 12;
    private const float StampToss = 6;
    private const float GaleToss = 7.5f;

    // Leaders see the fire rise in its throat, and ride up the screen out of its way until it is gone.
    private const float Evades = 7.5f;
    private const float EvadesSeconds = 2.8f;

    // Its wings beat so many times, with so many seconds between them.
    private const int Beats = 3;
    private const float BeatSeconds = 0.5f;
    private const float GaleForce = 3;

    private readonly List<Trooper> _burnt = [];
    private EffectPlay _flame;
    private Vector2 _flameFrom,
        _flameTo;
    private int _strikes;

    /// <summary>What its fire may cover of the map, on either side of it.</summary>
    public Area FireGround
    {
        get
        {
            var place = MathUtil.SwizzleXY(Model.Position);
            return Area.Between(place - new Vector2(FarthestFlame, FireBelow) * Size, place + new Vector2(FarthestFlame, FireAbove) * Size);
        }
    }

    // Without enemies it only looks as if.
    private void Strike(DragonBody body, TroopAppearance? men)
    {
        var age = body.ActsFor - DragonActs.StrikesAfter(_act);
        if (age < 0)
            return;
        switch (_act)
        {
            case AnimationType.SpecialAttack2 when _strikes == 0:
                Play("DragonClaw", ClawPlace);
                Claw(men);
                break;
            case AnimationType.SpecialAttack3 when _strikes == 0:
                Play("DragonStamp", AheadOf(body.PawsPlace));
                Throw(men, StampToss, StampForce, StampFades);
                if (ConcernsPlayer())
                    CameraManager.Instance.Tremble(0);
                break;
            case AnimationType.SpecialAttack4 when _strikes < Beats && age >= _strikes * BeatSeconds:
                Play("DragonGale", Vector2.Zero);
                Throw(men, GaleToss, GaleForce, 0.06f);
                break;
            case AnimationType.Attack or AnimationType.SpecialAttack1 when age < DragonActs.FlameSeconds:
                Breathe(body, men, age / DragonActs.FlameSeconds);
                return;
            default:
                return;
        }
        _strikes++;
        HasStruck = true;
    }

    private void Breathe(DragonBody body, TroopAppearance? men, float part)
    {
        if (_strikes == 0)
        {
            if (men is null)
                return;
            _flame = Play("DragonFire", Vector2.Zero);
            Aim(men);
        }
        _strikes = 1;
        var ground = Vector2.Lerp(_flameFrom, _flameTo, Ease.InOutSine.Apply(part));
        var flame = _flame.IsPlaying ? _flame.Instance.Find<DragonFlame>() : null;
        var isOnItsWay = flame?.Blow(body.MouthPlace, PlaceOf(ground), (float)GameClock.Delta) == false;
        if (isOnItsWay)
            return;
        HasStruck = true;
        if (flame is not null)
            WoodParter.Burn(MathUtil.SwizzleXY(PlaceOf(ground)), Scorches * Size);
        if (men is null)
            return;
        foreach (var man in men.AllTroopers)
        {
            if (MathF.Abs(AheadOf(man.Owner.Position).X - ground.X) > FlameReach || _burnt.Contains(man))
                continue;
            _burnt.Add(man);
            if (Chance.Unit() < Runners)
                Run(man);
            else if (man.Role.IsMighty)
                man.ThrowBack(0, StampForce);
            else
                man.Toss(0, FlameToss * Chance.Between(0.7f, 1.2f));
            if (BattleManager.IsNearEnough)
                SkillManager.Instance.PlayEffect("ManBurns", man.Owner.Position, parent: man.Owner);
        }
    }

    // He turns his back on the dragon, and comes to his senses after a while.
    private static void Run(Trooper man) =>
        man.Evade(
            new Vector2(Chance.Between(-RunsAside, RunsAside), -Chance.Between(LeastRun, LongestRun)),
            Chance.Between(LeastFright, LongestFright)
        );

    private void LetLeadersEvade(TroopAppearance men)
    {
        foreach (var isSecond in (ReadOnlySpan<bool>)[false, true])
            if (men.FindLeader(isSecond) is { } leader)
            {
                _burnt.Add(leader);
                leader.Evade(new Vector2(-Evades, 0), EvadesSeconds);
            }
    }

    // From the nearest men to the farthest.
    private void Aim(TroopAppearance men)
    {
        var (nearest, farthest, height) = (FarthestFlame, NearestFlame, 0f);
        foreach (var man in men.AllTroopers)
        {
            var place = AheadOf(man.Owner.Position);
            (nearest, farthest) = (MathF.Min(nearest, place.X), MathF.Max(farthest, place.X));
            height += place.Y / men.AllTroopers.Count;
        }
        nearest = MathF.Max(nearest, NearestFlame);
        farthest = Math.Clamp(farthest, nearest + LeastSweep, MathF.Max(FarthestFlame, nearest + LeastSweep));
        (_flameFrom, _flameTo) = (new Vector2(nearest, height - FlameSlant), new Vector2(farthest, height + FlameSlant));
    }

    private void Claw(TroopAppearance? men)
    {
        foreach (var man in men?.AllTroopers ?? [])
        {
            var place = AheadOf(man.Owner.Position);
            if (Vector2.Distance(place, ClawPlace) <= ClawReach && !man.Role.IsMighty)
                man.Toss(0, ClawToss * Chance.Between(0.7f, 1.2f));
            else if (place.Length() <= ClawFrightens)
                man.ThrowBack(0, ClawForce * Chance.Between(0.7f, 1.2f));
        }
    }

    // Those at its feet fly so far, and others are thrown later and less.
    private void Throw(TroopAppearance? men, float toss, float force, float fades)
    {
        foreach (var man in men?.AllTroopers ?? [])
        {
            var distance = AheadOf(man.Owner.Position).Length();
            if (distance <= TossReach && !man.Role.IsMighty)
                man.Toss(distance / StampPace, toss * Chance.Between(0.7f, 1.2f));
            else
                man.ThrowBack(distance / StampPace, MathF.Max(LeastForce, force - fades * distance) * Chance.Between(0.7f, 1.1f));
        }
    }

    private EffectPlay Play(string effect, Vector2 place)
    {
        if (!BattleManager.IsNearEnough)
            return default;
        // What it has burnt stays as large on the ground when the view changes.
        var play = SkillManager.Instance.PlayEffect(effect, PlaceOf(place), scale: Model.Scale.X, measuresGround: true);
        if (play.IsPlaying && LooksLeft)
            play.Instance.LocalRotation = SkillManager.FromTheRight;
        return play;
    }

    private bool LooksLeft => TroopAppearance.Turned(Vector2.UnitY, GetDirectionDegree()).X < 0;

    private Vector3 PlaceOf(Vector2 ahead) => Model.ToWorldPoint(new Vector3(LooksLeft ? -ahead.X : ahead.X, ahead.Y, 0));

    private Vector2 AheadOf(Vector3 place)
    {
        var own = Model.FromWorld(place);
        return new Vector2(LooksLeft ? -own.X : own.X, own.Y);
    }
}
