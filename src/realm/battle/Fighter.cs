using DataCenter;

namespace Realm;

/// <summary>
/// One side of a fight, or of several at the same time: a troop, a monster, a gatherer in its gather point or a city's garrison.
/// </summary>
internal sealed class Fighter(RealmHost realm, FieldObjectData shown, List<SoldierData> soldiers)
{
    private readonly List<(int SkillId, string StatId, float Value, DateTimeOffset Until)> _effects = [];

    /// <summary>The object that is seen fighting; for a troop that defends a place, that place.</summary>
    public FieldObjectData Shown => shown;
    public FieldObjectBattleData Battle => shown.battleData;
    public long Id => shown.objectId;

    /// <summary>The troop that fights; null for monsters and garrisons.</summary>
    public March? March { get; init; }

    /// <summary>The player whose soldiers fight; null for monsters and computer-played neighbours.</summary>
    public Player? Owner { get; init; }

    /// <summary>
    /// True while nobody but watchmen defends a player's city. They are not the player's soldiers, so the report leaves them out.
    /// </summary>
    public bool HasOnlyWatchmen { get; set; }

    /// <summary>The id of the character whose soldiers fight; 0 for monsters.</summary>
    public long CharacterId { get; init; }

    /// <summary>The main commander, then the second.</summary>
    public IReadOnlyList<CommanderData> Commanders
    {
        get => March?.Commanders ?? field;
        init;
    } = [];

    /// <summary>All fights that this side is in. It faces its opponent in the first of them.</summary>
    public List<Fight> Fights { get; } = [];

    /// <summary>The players who have already got this monster's loot.</summary>
    public HashSet<Player> Looters { get; } = [];

    /// <summary>Resources that the winner has left in this city for its other attackers.</summary>
    public List<(ECurrencyType Type, long Amount)> Stores { get; } = [];

    /// <summary>True when the second commander uses his skill in the next round, after the first one's.</summary>
    public bool IsSecondDue { get; set; }

    private long _shield;
    private DateTimeOffset _shieldEnd;

    // The time at which the current round was due. That may be in the past: rounds missed before the realm's start are played at once.
    private DateTimeOffset _now = realm.Now;

    // The fraction of a badly wounded soldier that is carried over to the next blow. It starts just below 1, so that the first soldier who
    // falls is badly wounded if the blow can do that.
    private double _heavyCarry = 0.999;

    /// <summary>Whether this is a troop that fights from within a gather point, a friend's city or a building.</summary>
    public bool IsSheltered => March is not null && shown != March.Troop;

    // This side's troops, each with its own soldiers: several in a rally's army, otherwise one, which is null for monsters and garrisons.
    private IEnumerable<(March? Troop, List<SoldierData> Soldiers)> Ranks =>
        March?.Rally is { } rally
            ? rally.Arrived.Select(static one => ((March?)one, (List<SoldierData>)one.Troop.troop.soldierData))
            : [(March, soldiers)];

    private IEnumerable<SoldierData> Able =>
        Ranks.SelectMany(static rank => rank.Soldiers).Where(static group => group is { state: ESoldierState.Alive, amount: > 0 });

    // How many badly wounded of each kind `CarryOff` has already returned, by template id.
    private readonly Dictionary<int, long> _carriedOff = [];

    public bool IsBeaten => Battle.curSoldierAmount <= 0;

    /// <summary>One soldier's attack on average, with all bonuses.</summary>
    public double Attack => Average(static kind => kind.AttackPower, EStatType.TroopsAttackUp, EStatType.TroopsAttackDown);

    public double Toughness =>
        (
            Average(static kind => kind.DefensePower, EStatType.TroopsDefenceUp, EStatType.TroopsDefenceDown)
            + Average(static kind => kind.HealthPower, EStatType.TroopsHealthUp, EStatType.TroopsHealthDown)
        ) / 2;

    /// <summary>The kinds of the soldiers who can fight.</summary>
    public UnitMix Mix => UnitMix.Of(Able.Select(group => (realm.Tables.Soldier.GetDataNodeByIndex(group.templateId), group.amount)));

    /// <summary>Returns the sum of all bonuses of a type that apply to the whole side, in per cent.</summary>
    public float Percent(EStatType type)
    {
        var (player, main, sub) = Bonuses;
        return player.GetTotal(type) + (main?.GetAbilityAndSkillValue(type) ?? 0) + (sub?.GetSkillValue(type) ?? 0) + OfEffects(type);
    }

    private (PlayerStats Player, CommanderStats? Main, CommanderStats? Sub) Bonuses =>
        _bonuses ??= (realm.Stats.Of(Owner), StatsOf(0), StatsOf(1));
    private (PlayerStats, CommanderStats?, CommanderStats?)? _bonuses;

    /// <summary>Updates the battle data that clients see: whether this side fights, and against whom.</summary>
    public void Face()
    {
        var isFighting = Fights.Count > 0;
        Battle.targetObjectId = isFighting ? Fights[0].OpponentOf(this).Id : 0;
        Battle.state = isFighting ? EBattleState.Battle : EBattleState.Idle;
        Battle.serverState = isFighting ? EBattleServerState.BattleStand : EBattleServerState.NotInBattle;
        if (IsSheltered)
            March!.Troop.stayAtBattlestate = Battle.state;
    }

    /// <summary>Begins a round that was due at this time. Bonuses are worked out anew, so changes since the last round count.</summary>
    public void Begin(DateTimeOffset round) => (_bonuses, _now) = (null, round);

    /// <summary>
    /// Adds a skill's effect on a stat, in per cent. It replaces the last effect of the same skill, and adds to those of other skills.
    /// </summary>
    public void AddEffect(int skillId, string statId, float value, double seconds)
    {
        _effects.RemoveAll(one => one.SkillId == skillId && one.StatId == statId);
        _effects.Add((skillId, statId, value, _now.AddSeconds(seconds)));
    }

    public void AddShield(long soldiersSaved, double seconds) => (_shield, _shieldEnd) = (soldiersSaved, _now.AddSeconds(seconds));

    /// <summary>
    /// Takes a blow, which strikes each kind of soldier by its share, and enters the fallen in `toll`. `heavyShare` is the fraction of them
    /// who are badly wounded. Returns how many fell.
    /// </summary>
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

    /// <summary>Lets up to `most` lightly wounded soldiers fight again, and returns how many.</summary>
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

    /// <summary>
    /// Adds those of the city's soldiers who don't fight yet. Soldiers who left the city during the fight still count in it, so they aren't
    /// added again when they return. The first to come home take the place of the watchmen.
    /// </summary>
    public void TakeIn(List<SoldierData> present)
    {
        if (HasOnlyWatchmen && present.Count > 0)
        {
            soldiers.Clear();
            Fights.ForEach(fight => fight.TollOf(this).ForgetKinds());
            (Battle.curSoldierAmount, Battle.maxSoldierAmount, HasOnlyWatchmen) = (0, 0, false);
        }
        foreach (var group in present)
        {
            var known = soldiers.Where(one => one.templateId == group.templateId).Sum(static one => one.amount);
            var added = group.amount + _carriedOff.GetValueOrDefault(group.templateId) - known;
            if (added <= 0)
                continue;
            soldiers.Add(SoldierData.Of(group.templateId, added));
            Battle.curSoldierAmount += added;
            Battle.maxSoldierAmount += added;
        }
    }

    /// <summary>
    /// Returns the soldiers who were badly wounded since the last call, by kind. They aren't removed from this side's soldiers.
    /// </summary>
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

    /// <summary>Returns each troop of this side as it is after a fight, with its losses in that fight.</summary>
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
