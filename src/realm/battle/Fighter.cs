using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>One side, for as long as anybody fights it: a troop, a monster, a gatherer in its point or a city's garrison.</summary>
internal sealed class Fighter(RealmHost realm, FieldObjectData shown, List<SoldierData> soldiers)
{
    private readonly List<(int SkillId, string StatId, float Value, DateTimeOffset Until)> _effects = [];

    /// <summary>What is seen to fight: for a gatherer its point.</summary>
    public FieldObjectData Shown => shown;
    public FieldObjectBattleData Battle => shown.battleData;
    public long Id => shown.objectId;

    /// <summary>Null for monsters and garrisons.</summary>
    public March? March { get; init; }

    /// <summary>Null for monsters and neighbours.</summary>
    public Player? Owner { get; init; }

    /// <summary>0 for monsters.</summary>
    public long CharacterId { get; init; }

    /// <summary>The main commander, then the second.</summary>
    public IReadOnlyList<CommanderData> Commanders
    {
        get => March?.Commanders ?? field;
        init;
    } = [];

    /// <summary>It faces the first of them.</summary>
    public List<Fight> Fights { get; } = [];

    /// <summary>The players who have found this monster's treasure.</summary>
    public HashSet<Player> Looters { get; } = [];

    /// <summary>What the winner has left in a city.</summary>
    public List<(ECurrencyType Type, long Amount)> Stores { get; } = [];

    /// <summary>The second commander's skill follows the first one's by a round.</summary>
    public bool IsSecondDue { get; set; }

    private long _shield;
    private DateTimeOffset _shieldEnd;

    // That of the round: those that were due before the realm's start are played at once.
    private DateTimeOffset _now = realm.Now;

    // The part of a badly wounded soldier that is carried from blow to blow. The first who falls to a blow that can wound badly is one.
    private double _heavyCarry = 0.999;

    /// <summary>A troop that fights from within a gather point, a friend's city or a building.</summary>
    public bool IsSheltered => March is not null && shown != March.Troop;

    // The troops of this side, each with its own soldiers: several in a rally's army, none for monsters and garrisons.
    private IEnumerable<(March? Troop, List<SoldierData> Soldiers)> Ranks =>
        March?.Rally is { } rally
            ? rally.Arrived.Select(static one => ((March?)one, (List<SoldierData>)one.Troop.troop.soldierData))
            : [(March, soldiers)];

    private IEnumerable<SoldierData> Able =>
        Ranks.SelectMany(static rank => rank.Soldiers).Where(static group => group is { state: ESoldierState.Alive, amount: > 0 });

    // How many badly wounded of each kind have been carried off the field.
    private readonly Dictionary<int, long> _carriedOff = [];

    public bool IsBeaten => Battle.curSoldierAmount <= 0;

    /// <summary>Of one soldier on average, with all bonuses.</summary>
    public double Attack => Average(static kind => kind.AttackPower, EStatType.TroopsAttackUp, EStatType.TroopsAttackDown);

    public double Toughness =>
        (
            Average(static kind => kind.DefensePower, EStatType.TroopsDefenceUp, EStatType.TroopsDefenceDown)
            + Average(static kind => kind.HealthPower, EStatType.TroopsHealthUp, EStatType.TroopsHealthDown)
        ) / 2;

    /// <summary>The kinds of those who can fight.</summary>
    public UnitMix Mix => UnitMix.Of(Able.Select(group => (realm.Tables.Soldier.GetDataNodeByIndex(group.templateId), group.amount)));

    /// <summary>All bonuses of a type that holds for the whole side, in per cent.</summary>
    public float Percent(EStatType type)
    {
        var (player, main, sub) = Bonuses;
        return player.GetTotal(type) + (main?.GetAbilityAndSkillValue(type) ?? 0) + (sub?.GetSkillValue(type) ?? 0) + OfEffects(type);
    }

    private (PlayerStats Player, CommanderStats? Main, CommanderStats? Sub) Bonuses =>
        _bonuses ??= (realm.Stats.Of(Owner), StatsOf(0), StatsOf(1));
    private (PlayerStats, CommanderStats?, CommanderStats?)? _bonuses;

    /// <summary>Its record tells whether it fights, and whom.</summary>
    public void Face()
    {
        var isFighting = Fights.Count > 0;
        Battle.targetObjectId = isFighting ? Fights[0].OpponentOf(this).Id : 0;
        Battle.state = isFighting ? EBattleState.Battle : EBattleState.Idle;
        Battle.serverState = isFighting ? EBattleServerState.BattleStand : EBattleServerState.NotInBattle;
        if (IsSheltered)
            March!.Troop.stayAtBattlestate = Battle.state;
    }

    /// <summary>A round begins: what has changed since the last one counts in it.</summary>
    public void Begin(DateTimeOffset round) => (_bonuses, _now) = (null, round);

    /// <summary>A skill's bonus or harm, in per cent. The same skill takes the place of its last use, and different ones add up.</summary>
    public void AddEffect(int skillId, string statId, float value, double seconds)
    {
        _effects.RemoveAll(one => one.SkillId == skillId && one.StatId == statId);
        _effects.Add((skillId, statId, value, _now.AddSeconds(seconds)));
    }

    public void AddShield(long soldiersSaved, double seconds) => (_shield, _shieldEnd) = (soldiersSaved, _now.AddSeconds(seconds));

    /// <summary>Takes a blow, each kind by its share, and notes who falls. So much of them is badly wounded.</summary>
    public long Suffer(long blow, double heavyShare, Toll toll)
    {
        var absorbed = _now < _shieldEnd ? Math.Min(_shield, blow) : 0;
        _shield -= absorbed;
        var fallen = Math.Min(Battle.curSoldierAmount, blow - absorbed);
        foreach (var (troop, army, group, amount) in Spread(ESoldierState.Alive, fallen))
        {
            _heavyCarry += amount * heavyShare;
            var heavy = Math.Min(amount, (long)_heavyCarry);
            _heavyCarry -= heavy;
            Move(army, group, ESoldierState.HeavyDamaged, heavy);
            Move(army, group, ESoldierState.SligntDamaged, amount - heavy);
            toll.AddFallen(troop, group.templateId, amount - heavy, heavy);
        }
        Battle.curSoldierAmount -= fallen;
        return fallen;
    }

    /// <summary>Lightly wounded soldiers stand up again. Answers how many.</summary>
    public long Heal(long most, Toll toll)
    {
        var healed = Math.Min(most, Count(ESoldierState.SligntDamaged));
        foreach (var (troop, army, group, amount) in Spread(ESoldierState.SligntDamaged, healed))
        {
            Move(army, group, ESoldierState.Alive, amount);
            toll.AddHealed(troop, group.templateId, amount);
        }
        Battle.curSoldierAmount += healed;
        return healed;
    }

    /// <summary>The badly wounded since the last call, by kind. They stay in the count of this side.</summary>
    public List<(int TemplateId, long Amount)> CarryOff()
    {
        List<(int, long)> carried = [];
        foreach (var group in soldiers.Where(static group => group.state == ESoldierState.HeavyDamaged))
        {
            carried.Add((group.templateId, group.amount - _carriedOff.GetValueOrDefault(group.templateId)));
            _carriedOff[group.templateId] = group.amount;
        }
        return carried;
    }

    /// <summary>Each troop of this side as a fight leaves it, with what that fight has cost it.</summary>
    public List<BattleRecord.Troop> Describe(Toll toll)
    {
        var gone = toll.Troops.Except(Ranks.Select(static rank => rank.Troop).OfType<March>());
        return
        [
            .. Ranks.Select(rank => Describe(rank.Troop, rank.Soldiers)),
            .. gone.Select(troop => Describe(troop, troop.Troop.troop.soldierData) with { HasLeft = true }),
        ];

        BattleRecord.Troop Describe(March? troop, List<SoldierData> soldiers) =>
            new(troop, toll.Describe(troop, soldiers, areLost: CharacterId == 0));
    }

    private long Count(ESoldierState state) =>
        Ranks.SelectMany(static rank => rank.Soldiers).Where(group => group.state == state).Sum(static group => group.amount);

    private List<(March? Troop, List<SoldierData> Army, SoldierData Group, long Amount)> Spread(ESoldierState state, long amount)
    {
        var groups = (
            from rank in Ranks
            from @group in rank.Soldiers
            where @group.state == state && @group.amount > 0
            select (rank.Troop, rank.Soldiers, Group: @group)
        ).ToList();
        var parts = Shares.Split(amount, groups.ConvertAll(static one => one.Group.amount));
        return [.. groups.Zip(parts, static (one, part) => (one.Troop, one.Soldiers, one.Group, part))];
    }

    private static void Move(List<SoldierData> soldiers, SoldierData from, ESoldierState state, long amount)
    {
        if (amount == 0)
            return;
        from.amount -= amount;
        if (soldiers.Find(group => group.templateId == from.templateId && group.state == state) is { } to)
            to.amount += amount;
        else
            soldiers.Add(SoldierData.Of(from.templateId, amount, state));
    }

    private double Average(Func<DataCenter.Soldier.DataNode, double> value, EStatType up, EStatType down)
    {
        var sum = 0.0;
        foreach (var group in Able)
            if (realm.Tables.Soldier.GetDataNodeByIndex(group.templateId) is { } kind)
                sum += group.amount * value(kind) * Math.Max(0.1, 1 + (Percent(up, kind) - Percent(down, kind)) / 100);
        return Math.Max(1, sum / Math.Max(1, Battle.curSoldierAmount));
    }

    private float Percent(EStatType type, DataCenter.Soldier.DataNode kind)
    {
        var (player, main, sub) = Bonuses;
        return FightRules.GetBonus(player, type, kind.UnitCategory, main, sub) + OfEffects(type);
    }

    private float OfEffects(EStatType type) =>
        _effects.Where(one => one.StatId == type.ToString() && _now < one.Until).Sum(static one => one.Value);

    private CommanderStats? StatsOf(int place) => place < Commanders.Count ? CommanderStats.Of(realm.Tables, Commanders[place]) : null;
}
