using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>One side, for as long as anybody fights it: a troop, a monster, a gatherer in its point or a city's garrison.</summary>
internal sealed class Fighter(RealmHost realm, FieldObjectData shown, List<SoldierData> soldiers)
{
    private readonly List<(string StatId, float Value, DateTimeOffset Until)> _effects = [];

    /// <summary>What is seen to fight: for a gatherer its point.</summary>
    public FieldObjectData Shown => shown;
    public List<SoldierData> Soldiers => soldiers;
    public FieldObjectBattleData Battle => shown.battleData;
    public long Id => shown.objectId;

    /// <summary>Null for monsters and garrisons.</summary>
    public March? March { get; init; }

    /// <summary>Null for monsters and neighbours.</summary>
    public Player? Owner { get; init; }

    /// <summary>0 for monsters.</summary>
    public long CharacterId { get; init; }

    /// <summary>The main commander, then the second.</summary>
    public IReadOnlyList<CommanderData> Commanders { get; init; } = [];

    /// <summary>It faces the first of them.</summary>
    public List<Fight> Fights { get; } = [];

    /// <summary>The second commander's skill follows the first one's by a round.</summary>
    public bool IsSecondDue { get; set; }

    private long _shield;
    private DateTimeOffset _shieldEnd;

    // The part of a badly wounded soldier that is carried from blow to blow. The first who falls to a blow that can wound badly is one.
    private double _heavyCarry = 0.999;

    /// <summary>A troop that fights from within a gather point, a friend's city or a building.</summary>
    public bool IsSheltered => March is not null && shown != March.Troop;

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
    public UnitMix Mix =>
        UnitMix.Of(
            soldiers
                .Where(static group => group.state == ESoldierState.Alive)
                .Select(group => (realm.Tables.Soldier.GetDataNodeByIndex(group.templateId), group.amount))
        );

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

    /// <summary>A skill's bonus or harm, in per cent.</summary>
    public void AddEffect(string statId, float value, double seconds)
    {
        _effects.RemoveAll(one => one.StatId == statId);
        _effects.Add((statId, value, realm.Now.AddSeconds(seconds)));
    }

    public void AddShield(long soldiersSaved, double seconds) => (_shield, _shieldEnd) = (soldiersSaved, realm.Now.AddSeconds(seconds));

    /// <summary>Takes a blow, each kind by its share. Answers how many fell; so much of them is badly wounded.</summary>
    public long Suffer(long blow, double heavyShare)
    {
        var absorbed = realm.Now < _shieldEnd ? Math.Min(_shield, blow) : 0;
        _shield -= absorbed;
        var fallen = Math.Min(Battle.curSoldierAmount, blow - absorbed);
        foreach (var (group, amount) in Spread(ESoldierState.Alive, fallen))
        {
            _heavyCarry += amount * heavyShare;
            var heavy = Math.Min(amount, (long)_heavyCarry);
            _heavyCarry -= heavy;
            Move(group, ESoldierState.HeavyDamaged, heavy);
            Move(group, ESoldierState.SligntDamaged, amount - heavy);
        }
        Battle.curSoldierAmount -= fallen;
        return fallen;
    }

    /// <summary>Lightly wounded soldiers stand up again. Answers how many.</summary>
    public long Heal(long most)
    {
        var healed = Math.Min(most, Count(ESoldierState.SligntDamaged));
        foreach (var (group, amount) in Spread(ESoldierState.SligntDamaged, healed))
            Move(group, ESoldierState.Alive, amount);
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

    public long Count(ESoldierState state) => soldiers.Where(group => group.state == state).Sum(static group => group.amount);

    public List<SoldierData> CopySoldiers() => [.. soldiers.Select(static group => group.Clone())];

    // The parts add up to the amount exactly.
    private List<(SoldierData Group, long Amount)> Spread(ESoldierState state, long amount)
    {
        List<(SoldierData, long)> parts = [];
        var rest = Count(state);
        foreach (var group in soldiers.Where(group => group.state == state && group.amount > 0))
        {
            var part = (long)((Int128)amount * group.amount / rest);
            parts.Add((group, part));
            amount -= part;
            rest -= group.amount;
        }
        return parts;
    }

    private void Move(SoldierData from, ESoldierState state, long amount)
    {
        if (amount == 0)
            return;
        from.amount -= amount;
        if (soldiers.Find(group => group.templateId == from.templateId && group.state == state) is { } to)
            to.amount += amount;
        else
            soldiers.Add(
                new SoldierData
                {
                    templateId = from.templateId,
                    state = state,
                    amount = amount,
                }
            );
    }

    private double Average(Func<DataCenter.Soldier.DataNode, double> value, EStatType up, EStatType down)
    {
        var sum = 0.0;
        foreach (var group in soldiers.Where(static group => group.state == ESoldierState.Alive))
            if (realm.Tables.Soldier.GetDataNodeByIndex(group.templateId) is { } kind)
                sum += group.amount * value(kind) * Math.Max(0.1, 1 + (Percent(up, kind) - Percent(down, kind)) / 100);
        return Math.Max(1, sum / Math.Max(1, Battle.curSoldierAmount));
    }

    private float Percent(EStatType type, DataCenter.Soldier.DataNode kind)
    {
        const EStatTargetType ByKind = EStatTargetType.UnitCategory;
        var (player, main, sub) = Bonuses;
        var category = kind.UnitCategory.ToString();
        return player.GetTotal(type)
            + player.GetTotal(type, ByKind, category)
            + (main?.GetAbilityAndSkillValue(type, ByKind, category) ?? 0)
            + (sub?.GetSkillValue(type, ByKind, category) ?? 0)
            + OfEffects(type);
    }

    private float OfEffects(EStatType type) =>
        _effects.Where(one => one.StatId == type.ToString() && realm.Now < one.Until).Sum(static one => one.Value);

    private CommanderStats? StatsOf(int place) => place < Commanders.Count ? CommanderStats.Of(realm.Tables, Commanders[place]) : null;
}
