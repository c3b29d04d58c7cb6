using System.Numerics;
using Engine;

namespace Verdanth;

// What the dragon's attacks do to those before it. Who of them is lost the server says; these are only thrown about. Places are in units of the
// formation, ahead of it and up the map.
public sealed partial class RaidBoss
{
    // Its flame begins no nearer than that, and sweeps at least so far.
    private const float NearestFlame = 11.5f,
        LeastSweep = 9,
        FarthestFlame = 34;

    // It passes over the ranks aslant, and throws and burns who stands so near to it.
    private const float FlameSlant = 2.2f,
        FlameReach = 2.6f;

    // Of those whom it meets so many run, by so many units and for so many seconds.
    private const float Runners = 0.5f,
        RunsAside = 5,
        LeastRun = 7,
        LongestRun = 12,
        LeastFright = 1,
        LongestFright = 1.8f;

    // How strongly it throws men, at its feet and for each unit farther away; and the pace in which the ground's shaking comes to them.
    private const float StampForce = 5.2f,
        StampFades = 0.13f,
        StampPace = 42;

    // Who stands no farther away is met by its paw. It tears down there.
    private const float ClawReach = 17,
        ClawForce = 4.2f,
        LeastForce = 1;
    private static readonly Vector2 ClawPlace = new(11.4f, 0);

    // Its wings beat so many times, with so many seconds between them.
    private const int Beats = 3;
    private const float BeatSeconds = 0.5f,
        GaleForce = 3;

    private readonly List<Trooper> _burnt = [];
    private EffectPlay _flame;
    private Vector2 _flameFrom,
        _flameTo;
    private int _strikes;

    private void Strike(DragonBody body, BattleTroop enemy)
    {
        var age = body.ActsFor - DragonActs.StrikesAfter(_act);
        if (age < 0 || enemy.TroopAppearance is not { } men)
            return;
        switch (_act)
        {
            case AnimationType.SpecialAttack2 when _strikes == 0:
                Play("DragonClaw", ClawPlace);
                Throw(men, ClawReach, ClawForce, fades: 0, pace: 90);
                break;
            case AnimationType.SpecialAttack3 when _strikes == 0:
                Play("DragonStamp", AheadOf(body.PawsPlace));
                Throw(men, float.MaxValue, StampForce, StampFades, StampPace);
                if (ConcernsPlayer())
                    CameraManager.Instance.Tremble(0);
                break;
            case AnimationType.SpecialAttack4 when _strikes < Beats && age >= _strikes * BeatSeconds:
                Play("DragonGale", Vector2.Zero);
                Throw(men, float.MaxValue, GaleForce, 0.06f, StampPace);
                break;
            case AnimationType.Attack or AnimationType.SpecialAttack1 when age < DragonActs.FlameSeconds:
                Breathe(body, men, age / DragonActs.FlameSeconds);
                return;
            default:
                return;
        }
        _strikes++;
    }

    private void Breathe(DragonBody body, TroopAppearance men, float part)
    {
        if (_strikes == 0)
        {
            _flame = Play("DragonFire", Vector2.Zero);
            Aim(men);
        }
        _strikes = 1;
        var ground = Vector2.Lerp(_flameFrom, _flameTo, Ease.InOutSine.Apply(part));
        if (_flame.IsPlaying && _flame.Instance.Find<DragonFlame>() is { } flame)
            flame.Blow(body.MouthPlace, PlaceOf(ground), (float)GameClock.Delta);
        foreach (var man in men.AllTroopers)
        {
            if (MathF.Abs(AheadOf(man.Owner.Position).X - ground.X) > FlameReach || _burnt.Contains(man))
                continue;
            _burnt.Add(man);
            if (Chance.Unit() < Runners)
                Run(man, men);
            else
                man.ThrowBack(0, Chance.Between(LeastForce, ClawForce));
            if (BattleManager.IsNearEnough)
                SkillManager.Instance.PlayEffect("ManBurns", man.Owner.Position, parent: man.Owner);
        }
    }

    // He turns his back on the dragon, and comes to his senses after a while.
    private void Run(Trooper man, TroopAppearance men)
    {
        var slot = man.LocalPosition;
        man.IsInFight = false;
        man.SetLocalPosition(
            slot + new Vector2(Chance.Between(-RunsAside, RunsAside), -Chance.Between(LeastRun, LongestRun)),
            immediate: false
        );
        Util.DelayedCall(Return, Chance.Between(LeastFright, LongestFright)).EndWith(Use);

        void Return()
        {
            if (!men.AllTroopers.Contains(man) || Enemy?.TroopAppearance != men)
                return;
            man.IsInFight = true;
            man.SetLocalPosition(slot, immediate: false);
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

    // Those farther away are thrown later and less.
    private void Throw(TroopAppearance men, float reach, float force, float fades, float pace)
    {
        foreach (var man in men.AllTroopers)
        {
            var distance = AheadOf(man.Owner.Position).Length();
            if (distance <= reach)
                man.ThrowBack(distance / pace, MathF.Max(LeastForce, force - fades * distance) * Chance.Between(0.7f, 1.1f));
        }
    }

    private EffectPlay Play(string effect, Vector2 place)
    {
        if (!BattleManager.IsNearEnough)
            return default;
        var play = SkillManager.Instance.PlayEffect(effect, PlaceOf(place), scale: Model.Scale.X / ZoomFactor);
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
