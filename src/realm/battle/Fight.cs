using DataCenter;

namespace Realm;

/// <summary>One troop against one defender, a round a second. A defender may be in several fights, and strikes back in each.</summary>
internal sealed partial class Fight(RealmHost realm, IArena battles, Fighter attacker, Fighter defender)
{
    private static readonly TimeSpan Round = TimeSpan.FromSeconds(1);

    // Factor for all blows. With this one, equal sides fight for about twenty rounds.
    private const double BlowFactor = 0.07;

    // The largest fraction of a side's soldiers at the beginning of the fight that one blow can fell, unless the striker is
    // `CrushingSuperiority` times as strong. Beyond that the limit grows with the striker's superiority, so that an army beats a handful
    // with its first blow.
    private const double LargestBlow = 0.17;
    private const double CrushingSuperiority = 8;

    // Exponent of the striker's attack divided by the target's toughness. With this one, the side wins whose soldiers' attack, defence and
    // health add up to more.
    private const double QualityExponent = 0.75;

    // The fraction of the fallen soldiers who are badly wounded. It depends on whom the attackers fight.
    public const double HeavyByMonsters = 0.1;
    public const double HeavyByPeople = 0.35;

    // Factor for blows at the citadel: its fights last longer, so that friends and rivals have the time to join in.
    private const double CitadelPace = 0.4;

    private const int RagePerRound = 150;

    // Points of a guard post's attack that fell one attacker in a round.
    private const int GuardPostAttackPerHit = 40;

    private readonly (long Attacker, long Defender) _began = (attacker.Battle.curSoldierAmount, defender.Battle.curSoldierAmount);
    private readonly Toll _ofAttacker = new(),
        _ofDefender = new();
    private RealmTimer? _next;

    public Fighter Attacker => attacker;
    public Fighter Defender => defender;
    public int Rounds { get; private set; }

    /// <summary>
    /// When the fight began. Each round is due at a fixed time after this, so rounds that were missed while the realm was closed are played
    /// at once.
    /// </summary>
    public DateTimeOffset Began { get; init; } = realm.Now;

    /// <summary>Factor for the attacker's first blow.</summary>
    public double Impact { get; init; } = 1;

    /// <summary>Factor for all blows of both sides. Below 1 the fight lasts longer, but the same side wins.</summary>
    public double Pace { get; init; } = 1;

    /// <summary>Time from the last blow to `IArena.Decide`, in which the beaten side stays visible.</summary>
    public TimeSpan LastLook { get; init; } = TimeSpan.FromSeconds(0.8);

    /// <summary>The side that struck the last blow; null until then.</summary>
    public Fighter? Winner { get; private set; }

    private DateTimeOffset RoundDue => Began + (Rounds + 1) * Round;

    private bool IsOver => !attacker.Fights.Contains(this);

    public Fighter OpponentOf(Fighter one) => one == attacker ? defender : attacker;

    /// <summary>Returns a side's losses in this fight.</summary>
    public Toll TollOf(Fighter one) => one == attacker ? _ofAttacker : _ofDefender;

    public void Start() => _next = realm.After(RoundDue - realm.Now, Play);

    public void Stop() => _next?.Dispose();

    private void Play()
    {
        // A side that was beaten in another fight is about to leave, which ends this fight too.
        if (IsOver || attacker.IsBeaten || defender.IsBeaten)
            return;
        attacker.Begin(RoundDue);
        defender.Begin(RoundDue);
        Rounds++;
        var answer = BlowOf(defender, EStatType.CounterAttackFactorUp) + ShotsOf(defender);
        var blow = BlowOf(attacker, EStatType.NormalAttackFactorUp);
        Strike(attacker, Rounds == 1 ? (long)(blow * Impact) : blow);
        if (!defender.IsBeaten)
            Strike(defender, answer);
        UseRage(attacker);
        UseRage(defender);
        battles.Show(attacker);
        battles.Show(defender);
        battles.Played(this);
        if (attacker.IsBeaten || defender.IsBeaten)
            Conclude();
        else
            Start();
    }

    // Stops the rounds after the last blow, and announces the winner a moment later.
    private void Conclude()
    {
        Stop();
        Winner = defender.IsBeaten ? attacker : defender;
        _next = realm.After(LastLook, Decide);
    }

    private void Decide()
    {
        if (!IsOver)
            battles.Decide(this);
    }

    // Returns how many soldiers a blow fells, without the bonuses for its kind. It grows with the square root of the striker's soldiers, so
    // that twice the soldiers don't win twice as fast.
    private long BlowOf(Fighter striker)
    {
        var target = OpponentOf(striker);
        var size = Math.Sqrt((double)striker.Battle.curSoldierAmount * Math.Min(_began.Attacker, _began.Defender));
        var quality = Math.Pow(striker.Attack / target.Toughness, QualityExponent);
        var isAtWalls = target == defender && UnitMix.HasWalls(defender.Shown.type);
        var blow = BlowFactor * size * quality * striker.Mix.GetForceAgainst(target.Mix, isAtWalls);
        var foes = target == attacker ? _began.Attacker : _began.Defender;
        var superiority = quality * striker.Battle.curSoldierAmount / Math.Max(1, foes);
        var most = LargestBlow * foes * Math.Max(1, superiority / CrushingSuperiority);
        var pace = defender.Shown is LokiSanctuaryObjectData ? CitadelPace : Pace;
        return (long)Math.Ceiling(pace * Math.Min(blow, most) * (0.9 + 0.2 * realm.Random.NextDouble()));
    }

    // Returns the blow with the striker's bonuses for its kind, less the target's protection against it.
    private long BlowOf(Fighter striker, EStatType kind)
    {
        var target = OpponentOf(striker);
        var given = striker.Percent(EStatType.AllAttackFactorUp) + striker.Percent(kind) - striker.Percent(EStatType.AllAttackFactorDown);
        var warded = target.Percent(EStatType.TakenAllAttackFactorDown);
        if (kind == EStatType.SkillAttackFactorUp)
            warded += target.Percent(EStatType.TakenSkillAttackFactorDown);
        return (long)Math.Ceiling(BlowOf(striker) * Math.Max(0.1, (1 + given / 100) * (1 - warded / 100)));
    }

    // Returns how many attackers of a player's city are shot from its guard post in a round.
    private long ShotsOf(Fighter besieged) =>
        besieged is { Shown: CityData, IsSheltered: false, Owner: { } owner }
            ? realm.Stats.OfBuilding(owner, EBuildingType.GuardPost, "GuardPost_Attack") / GuardPostAttackPerHit
            : 0;

    private void Strike(Fighter striker, long blow)
    {
        var target = OpponentOf(striker);
        var fallen = Hurt(target, blow);
        if (target.Fights[0] == this && target.Commanders.Count > 0)
            target.Battle.ragePoint = Math.Min(FullRageOf(target), target.Battle.ragePoint + RagePerRound);
        var damage = new DamageData
        {
            targetId = new ObjectIdType(target.Id),
            attackerIdList = [new ObjectIdType(striker.Id)],
            damage = fallen,
            ragePoint = target.Battle.ragePoint,
        };
        battles.Tell(target, new SC_TROOP_DAMAGE { data = [damage] });
    }

    private long Hurt(Fighter target, long blow) =>
        target.Suffer(blow, defender.CharacterId == 0 ? HeavyByMonsters : HeavyByPeople, TollOf(target));
}
