using System.Numerics;

namespace Verdanth;

// What the dragon's attacks do to the figures before it. These are only thrown about; the server decides which soldiers are lost. All
// lengths are in formation units. Positions count from the dragon's own: x ahead of the dragon, y up the map.
public sealed partial class RaidBoss
{
    // The least distance from the dragon at which its flame begins to burn the ground, in formation units.
    private const float NearestFlame = 11.5f;

    // The flame sweeps at least this far over the ground, in formation units.
    private const float LeastSweep = 9;

    // The flame ends at most this far from the dragon, in formation units. It goes farther only if it would otherwise sweep less than
    // `LeastSweep`.
    private const float FarthestFlame = 34;

    // The flame crosses the enemy's figures at a slant. It begins this far down the map from their middle and ends this far up the map from
    // it, in formation units.
    private const float FlameSlant = 2.2f;

    // Figures within this distance of the flame burn, in formation units.
    private const float FlameReach = 2.6f;

    // How far burning figures are thrown through the air, in formation units.
    private const float FlameToss = 5;

    // Bushes within this distance of the flame burn down, in formation units.
    private const float ScorchRadius = 6;

    // How far down and up the map from the dragon's position its fire may burn the ground, in formation units.
    private const float FireBelow = 3.4f;
    private const float FireAbove = 5;

    // The fraction of the burning figures that run away from the dragon. The others are thrown through the air.
    private const float RunnersPart = 0.5f;

    // How far to either side a burning figure runs at most, in formation units.
    private const float RunsAside = 5;

    // How far away from the dragon a burning figure runs, in formation units.
    private const float LeastRun = 7;
    private const float LongestRun = 12;

    // Seconds until a burning figure that has run away comes back.
    private const float LeastFright = 1;
    private const float LongestFright = 1.8f;

    // How strongly a stamp of the dragon throws back the figures at its feet.
    private const float StampForce = 5.2f;

    // A stamp of the dragon throws figures back less strongly the farther away they are. It loses this much strength for each formation
    // unit.
    private const float StampLossPerUnit = 0.13f;

    // How fast the shock of a stamp spreads over the ground, in formation units a second.
    private const float ShockSpeed = 42;

    // Figures within this distance of the middle of the paw's blow are thrown through the air, in formation units.
    private const float ClawReach = 4.6f;

    // How far the dragon's paw throws figures through the air, in formation units.
    private const float ClawToss = 7;

    // Figures that the dragon's paw misses jump back if they are within this distance of the dragon, in formation units.
    private const float ClawFrightReach = 17;

    // How strongly figures jump back from the dragon's paw.
    private const float ClawForce = 1.6f;

    // The least strength with which a stamp or a beat of the wings throws figures back.
    private const float LeastForce = 1;

    // Where the dragon's paw strikes, in formation units: x ahead of the dragon, y up the map.
    private static readonly Vector2 ClawPlace = new(9.4f, 0);

    // Figures within this distance of the dragon, in formation units, are thrown through the air by its stamp and its wings. Leaders and
    // charging riders only stagger.
    private const float TossReach = 12;

    // How far a stamp of the dragon throws figures through the air, in formation units.
    private const float StampToss = 6;

    // How far a beat of the dragon's wings throws figures through the air, in formation units.
    private const float BeatToss = 7.5f;

    // Leaders that see the dragon's fire coming ride this far up the screen to evade it, in formation units.
    private const float EvadeDistance = 7.5f;

    // Seconds after which leaders that have evaded the fire come back.
    private const float EvadeSeconds = 2.8f;

    // How many times the dragon beats its wings in one attack.
    private const int Beats = 3;

    // Seconds from one beat of the wings to the next.
    private const float BeatSeconds = 0.5f;

    // How strongly a beat of the wings throws back the figures near the dragon.
    private const float BeatForce = 3;

    private readonly List<Trooper> _burnt = [];
    private EffectPlay _flame;
    private Vector2 _flameFrom,
        _flameTo;
    private int _strikes;

    /// <summary>The part of the map that the dragon's fire may burn, on either side of the dragon.</summary>
    public Area FireGround
    {
        get
        {
            var place = MathUtil.SwizzleXY(Model.Position);
            return Area.Between(place - new Vector2(FarthestFlame, FireBelow) * Size, place + new Vector2(FarthestFlame, FireAbove) * Size);
        }
    }

    // Lets the present attack hit. `men` is null when no enemy is left: the attack still shows, but hits nobody.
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
                Throw(men, StampToss, StampForce, StampLossPerUnit);
                if (ConcernsPlayer())
                    CameraManager.Instance.Tremble(0);
                break;
            case AnimationType.SpecialAttack4 when _strikes < Beats && age >= _strikes * BeatSeconds:
                Play("DragonGale", Vector2.Zero);
                Throw(men, BeatToss, BeatForce, 0.06f);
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
            WoodParter.Burn(MathUtil.SwizzleXY(PlaceOf(ground)), ScorchRadius * Size);
        if (men is null)
            return;
        foreach (var man in men.AllTroopers)
        {
            if (MathF.Abs(AheadOf(man.Owner.Position).X - ground.X) > FlameReach || _burnt.Contains(man))
                continue;
            _burnt.Add(man);
            if (Chance.Unit() < RunnersPart)
                Run(man);
            else if (man.Role.IsMighty)
                man.ThrowBack(0, StampForce);
            else
                man.Toss(0, FlameToss * Chance.Between(0.7f, 1.2f));
            if (BattleManager.IsNearEnough)
                SkillManager.Instance.PlayEffect("ManBurns", man.Owner.Position, parent: man.Owner);
        }
    }

    // Lets a burning figure run away from the dragon, and come back after a while.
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
                leader.Evade(new Vector2(-EvadeDistance, 0), EvadeSeconds);
            }
    }

    // Lets the flame sweep from the nearest figures to the farthest.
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
            else if (place.Length() <= ClawFrightReach)
                man.ThrowBack(0, ClawForce * Chance.Between(0.7f, 1.2f));
        }
    }

    // Throws figures near the dragon through the air, and pushes all others back. The farther away a figure is, the later it is hit, and
    // the less it is pushed.
    private void Throw(TroopAppearance? men, float toss, float force, float fades)
    {
        foreach (var man in men?.AllTroopers ?? [])
        {
            var distance = AheadOf(man.Owner.Position).Length();
            if (distance <= TossReach && !man.Role.IsMighty)
                man.Toss(distance / ShockSpeed, toss * Chance.Between(0.7f, 1.2f));
            else
                man.ThrowBack(distance / ShockSpeed, MathF.Max(LeastForce, force - fades * distance) * Chance.Between(0.7f, 1.1f));
        }
    }

    private EffectPlay Play(string effect, Vector2 place)
    {
        if (!BattleManager.IsNearEnough)
            return default;
        // Burnt ground keeps its size on the map when the camera's distance changes.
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
