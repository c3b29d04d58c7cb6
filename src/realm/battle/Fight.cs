using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>One troop against one defender, a round a second. A defender may be in several fights, and strikes back in each.</summary>
internal sealed partial class Fight(RealmHost realm, IArena battles, Fighter attacker, Fighter defender)
{
    private static readonly TimeSpan Round = TimeSpan.FromSeconds(1);

    // Equal sides are done after about twenty rounds, and no plain blow takes more than this share of what a side began with. Only who is
    // far stronger than the other takes more, in proportion: an army sweeps away a handful with its first blow.
    private const double Fierceness = 0.07;
    private const double HardestBlow = 0.17;
    private const double Crushing = 8;

    // With this power of attack over toughness, that side wins whose soldiers' attack, defence and health add up to more.
    private const double WeightOfQuality = 0.75;

    // Of the fallen, so many are badly wounded.
    public const double HeavyByMonsters = 0.1;
    public const double HeavyByPeople = 0.35;

    // The citadel's walls drag a fight out, so that friends and rivals have the time to join in.
    private const double BehindGreatWalls = 0.4;
    private const int RagePerRound = 150;
    private const int ShotsPerHit = 40;

    private readonly (long Attacker, long Defender) _began = (attacker.Battle.curSoldierAmount, defender.Battle.curSoldierAmount);
    private readonly Toll _ofAttacker = new(),
        _ofDefender = new();
    private RealmTimer? _next;

    public Fighter Attacker => attacker;
    public Fighter Defender => defender;
    public int Rounds { get; private set; }

    /// <summary>Its rounds are due by this moment, also where the realm has rested meanwhile.</summary>
    public DateTimeOffset Began { get; init; } = realm.Now;

    /// <summary>How much harder than others the attacker's first blow is.</summary>
    public double Impact { get; init; } = 1;

    /// <summary>How hard all blows of both sides are: below 1 the fight lasts longer, and ends alike.</summary>
    public double Pace { get; init; } = 1;

    /// <summary>So long the last blow is seen before the loser goes.</summary>
    public TimeSpan LastLook { get; init; } = TimeSpan.FromSeconds(0.8);

    /// <summary>Who struck the last blow; null until then.</summary>
    public Fighter? Winner { get; private set; }

    private DateTimeOffset RoundDue => Began + (Rounds + 1) * Round;

    private bool IsOver => !attacker.Fights.Contains(this);

    public Fighter OpponentOf(Fighter one) => one == attacker ? defender : attacker;

    /// <summary>What this fight has cost a side.</summary>
    public Toll TollOf(Fighter one) => one == attacker ? _ofAttacker : _ofDefender;

    public void Start() => _next = realm.After(RoundDue - realm.Now, Play);

    public void Stop() => _next?.Dispose();

    private void Play()
    {
        // A side that another fight has beaten is about to go, and this fight with it.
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

    // The last blow has been struck.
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

    // Blows grow with the root of a side's number: twice the soldiers are not twice as fast done.
    private long BlowOf(Fighter striker)
    {
        var target = OpponentOf(striker);
        var size = Math.Sqrt((double)striker.Battle.curSoldierAmount * Math.Min(_began.Attacker, _began.Defender));
        var quality = Math.Pow(striker.Attack / target.Toughness, WeightOfQuality);
        var isAtWalls = target == defender && UnitMix.HasWalls(defender.Shown.type);
        var blow = Fierceness * size * quality * striker.Mix.GetForceAgainst(target.Mix, isAtWalls);
        var foes = target == attacker ? _began.Attacker : _began.Defender;
        var superiority = quality * striker.Battle.curSoldierAmount / Math.Max(1, foes);
        var most = HardestBlow * foes * Math.Max(1, superiority / Crushing);
        var pace = defender.Shown is LokiSanctuaryObjectData ? BehindGreatWalls : Pace;
        return (long)Math.Ceiling(pace * Math.Min(blow, most) * (0.9 + 0.2 * realm.Random.NextDouble()));
    }

    // With what titles and commanders add to blows of this kind, and what the struck side's take off.
    private long BlowOf(Fighter striker, EStatType kind)
    {
        var target = OpponentOf(striker);
        var given = striker.Percent(EStatType.AllAttackFactorUp) + striker.Percent(kind) - striker.Percent(EStatType.AllAttackFactorDown);
        var warded = target.Percent(EStatType.TakenAllAttackFactorDown);
        if (kind == EStatType.SkillAttackFactorUp)
            warded += target.Percent(EStatType.TakenSkillAttackFactorDown);
        return (long)Math.Ceiling(BlowOf(striker) * Math.Max(0.1, (1 + given / 100) * (1 - warded / 100)));
    }

    // Those who storm a player's city are shot at from its guard post.
    private long ShotsOf(Fighter besieged) =>
        besieged is { Shown: CityData, IsSheltered: false, Owner: { } owner }
            ? realm.Stats.OfBuilding(owner, EBuildingType.GuardPost, "GuardPost_Attack") / ShotsPerHit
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
