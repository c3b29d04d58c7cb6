using System.Numerics;
using OBase.Network;

namespace Realm;

/// <summary>
/// The fights of a stage. Every unit goes for the nearest enemy by itself. The player's units do so until they get an order, and again when
/// it is carried out. A unit that is sent at an enemy from far enough away charges: its first blow is harder. From the second stage on,
/// enemies set out in waves, which `Turn` numbers: each wave waits at its place until all enemies of earlier waves have fallen. The
/// player's units don't go for waiting enemies without an order, so that there is room to charge at them.
/// </summary>
internal sealed partial class Stage : IArena
{
    private const float FightDistance = 2 * Radius + 1;

    // A unit that pursues an enemy takes a new path when the enemy is this many map units from the end of the old one.
    private const float NewPathDistance = 3;

    // Map units that a unit has to run before its first blow is a charge.
    private const float ChargeDistance = 6;

    // Factor for the first blow of a charge.
    private const double Charge = 5;

    // Factor for all blows in a boss's fight. It makes the boss last for more than one charge.
    private const double BossPace = 0.5;

    // How long a beaten boss stays visible, so that his last words can be read.
    private static readonly TimeSpan LastWordsTime = TimeSpan.FromSeconds(2.4);

    private sealed class Unit(Fighter fighter, TroopData troop, float speed)
    {
        public Fighter Fighter => fighter;
        public TroopData Troop => troop;
        public FieldObjectData Shown => fighter.Shown;
        public float Speed => speed;
        public bool IsOwn => fighter.Owner is not null;
        public bool IsMoving => troop.moveData.state == EMoveState.Move;

        /// <summary>
        /// The number of the wave with which an enemy sets out. The enemy waits at its place until all enemies of earlier waves are beaten,
        /// or until it is attacked.
        /// </summary>
        public int Turn { get; init; }

        public bool IsBoss { get; init; }

        /// <summary>Whether the unit follows an order of the player's, and doesn't choose its enemies by itself.</summary>
        public bool HasOrder { get; set; }

        /// <summary>Map units that the unit has gone since it last stood still.</summary>
        public float Run { get; set; }

        /// <summary>Whether the unit is on its way to where the player has sent it. No enemy can stop it then.</summary>
        public bool IsUnderway => HasOrder && IsMoving;

        public bool IsCharging => HasOrder && Run >= ChargeDistance;

        /// <summary>The enemy that this unit goes for; null for none.</summary>
        public Unit? Quarry { get; set; }
    }

    /// <summary>
    /// Sends one of the player's troops at an enemy or to a place, or halts it if `target` is null. Returns false if the stage has no such
    /// troop.
    /// </summary>
    public bool Order(long troopId, MoveTargetData? target)
    {
        if (_began is null || Side(own: true).FirstOrDefault(one => one.Fighter.Id == troopId) is not { } unit)
            return false;
        var quarry = Side(own: false).FirstOrDefault(one => one.Fighter.Id == target?.targetObjectId);
        if (quarry is not null && unit.Fighter.Fights.Exists(fight => fight.OpponentOf(unit.Fighter) == quarry.Fighter))
            return true;
        // A fight that has a winner ends in a moment, so it isn't broken off. The troop follows an order to attack afterwards; other orders
        // are dropped.
        if (unit.Fighter.Fights.Exists(static fight => fight.Winner is not null))
        {
            (unit.Quarry, unit.HasOrder) = (quarry, quarry is not null);
            return true;
        }
        EndFights(unit);
        (unit.Quarry, unit.HasOrder) = (quarry, true);
        if (target is null)
            Stand(unit, EMoveState.StopNormal);
        else
            Walk(unit, quarry?.Shown.position ?? target.targetPosition);
        return true;
    }

    public void Tell(Fighter about, INetworkSerializable message) => _player.Send(message);

    // Looks for a victory after each round, without waiting until the beaten are removed.
    public void Played(Fight fight)
    {
        foreach (var unit in (Unit[])[UnitOf(fight.Attacker), UnitOf(fight.Defender)])
            if (unit.IsBoss && unit.Fighter.IsBeaten)
                Say(unit, "Farewell");
        _hasLostTroop |= Side(own: true).Any(static unit => unit.Fighter.IsBeaten);
        if (_victory is null && Side(own: false).All(static unit => unit.Fighter.IsBeaten))
            Win();
    }

    public void Show(Fighter one)
    {
        if (one.Shown is NPCData enemy)
        {
            var soldiers = new UpdateTroopSoldierData
            {
                objectId = one.Id,
                soldierData = enemy.troop.soldierData,
                radius = Radius,
                battleRange = enemy.troop.troopBattleRange,
            };
            Update(new UpdateTroopBattleData { objectId = one.Id, battleData = one.Battle }, soldiers);
        }
        else
            _player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [one.Shown] });
    }

    public void Decide(Fight fight)
    {
        var loser = UnitOf(fight.OpponentOf(fight.Winner!));
        // The troop that beat a boss may fall before the boss is removed. Its fight with him is decided first, or he would stay for ever.
        foreach (var won in loser.Fighter.Fights.Where(one => one.Winner == loser.Fighter).ToArray())
            Decide(won);
        _player.Send(new SC_FIELD_OBJECT_BATTLE_LOSE { targetIds = [new ObjectIdType(loser.Fighter.Id)] });
        Remove(loser);
    }

    // The number of the wave whose enemies are fighting now.
    private int Turn => Side(own: false).Select(static unit => unit.Turn).DefaultIfEmpty().Min();

    private Unit UnitOf(Fighter fighter) => _units.First(unit => unit.Fighter == fighter);

    private void Update(params FieldObjectUpdateData[] changes) =>
        _player.Send(new SC_UPDATE_FIELD_OBJECT_OPTIMIZED { updatedOptimized = [.. changes] });

    private void Say(Unit boss, string what)
    {
        if (_realm.Tables.BattleText.GetDataNode($"{what}_{_chapter.Id}") is { } words)
            _player.Send(new SC_BATTLE_TEXT { battleTextTId = words.TemplateId, targetObjectId = boss.Fighter.Id });
    }

    private void Act(Unit unit, bool mayHunt)
    {
        if (unit.Fighter.Fights.Count > 0 || unit.Turn > Turn)
            return;
        if (unit.IsMoving)
            Advance(unit);
        if (mayHunt && !unit.HasOrder)
            unit.Quarry = Side(own: !unit.IsOwn)
                .Where(other => other.Turn <= Turn)
                .MinBy(other => Vector2.Distance(other.Shown.position, unit.Shown.position));
        if (unit.Quarry is not { Fighter.IsBeaten: false } quarry)
            return;
        var isAtIt = Vector2.Distance(unit.Shown.position, quarry.Shown.position) <= FightDistance;
        if (isAtIt && !quarry.IsUnderway)
            Engage(unit, quarry);
        else if (!unit.IsMoving || Vector2.Distance(unit.Troop.moveData.targetPosition, quarry.Shown.position) > NewPathDistance)
            Walk(unit, quarry.Shown.position);
    }

    private void Advance(Unit unit)
    {
        var way = unit.Troop.moveData.targetPosition - unit.Shown.position;
        var step = unit.Speed * _seconds;
        unit.Run += step;
        if (way.Length() > step)
        {
            unit.Shown.position += Vector2.Normalize(way) * step;
            return;
        }
        unit.Shown.position += way;
        Stand(unit, EMoveState.StopNormal);
        // A unit that was sent at an enemy keeps its order until it reaches him, since he may have moved on.
        unit.HasOrder = unit.HasOrder && unit.Quarry is not null;
    }

    private void Walk(Unit unit, Vector2 goal) => Move(unit, EMoveState.Move, [unit.Shown.position, goal]);

    private void Stand(Unit unit, EMoveState state)
    {
        unit.Run = 0;
        Move(unit, state, [unit.Shown.position]);
    }

    private void Move(Unit unit, EMoveState state, List<Vector2> path)
    {
        unit.Troop.moveData = new FieldObjectMoveData
        {
            state = state,
            prevState = unit.Troop.moveData.state,
            path = path,
            pathIndex = path.Count - 1,
            targetPosition = path[^1],
            targetObjectId = unit.Quarry?.Fighter.Id ?? 0,
            speed = unit.Speed,
        };
        if (unit.IsOwn)
            Show(unit.Fighter);
        else
            Update(
                new UpdateTroopMoveData
                {
                    objectId = unit.Fighter.Id,
                    moveData = unit.Troop.moveData,
                    position = unit.Shown.position,
                }
            );
    }

    private void Engage(Unit attacker, Unit defender)
    {
        var impact = attacker.IsCharging ? Charge : 1;
        var fight =
            attacker.IsBoss || defender.IsBoss
                ? new Fight(_realm, this, attacker.Fighter, defender.Fighter)
                {
                    Impact = impact,
                    Pace = BossPace,
                    LastLook = LastWordsTime,
                }
                : new Fight(_realm, this, attacker.Fighter, defender.Fighter) { Impact = impact };
        foreach (var unit in (Unit[])[attacker, defender])
        {
            unit.Fighter.Fights.Add(fight);
            if (unit.Fighter.Fights.Count > 1)
                continue;
            unit.Fighter.Battle.ragePoint = Math.Max(unit.Fighter.Battle.ragePoint, BattleFeature.FirstRage);
            Face(unit);
        }
        fight.Start();
    }

    private void EndFights(Unit leaving)
    {
        foreach (var fight in leaving.Fighter.Fights.ToArray())
        {
            fight.Stop();
            foreach (var unit in (Unit[])[leaving, UnitOf(fight.OpponentOf(leaving.Fighter))])
            {
                unit.Fighter.Fights.Remove(fight);
                Face(unit);
            }
        }
    }

    private void Face(Unit unit)
    {
        unit.Fighter.Face();
        Stand(unit, unit.Fighter.Fights.Count > 0 ? EMoveState.StopBattle : EMoveState.StopNormal);
        if (!unit.IsOwn)
            Show(unit.Fighter);
    }

    private void Remove(Unit unit)
    {
        var turn = Turn;
        EndFights(unit);
        _units.Remove(unit);
        if (_began is null)
            return;
        if (Turn > turn)
        {
            _setOutAt = _realm.Now + NextTurnPause;
            _ownSetOutAt = Side(own: false).Any(one => one.Turn > Turn) ? _setOutAt + OwnDelay : _setOutAt;
            if (Side(own: false).FirstOrDefault(one => one.IsBoss && one.Turn == Turn) is { } boss)
                Say(boss, "Greeting");
        }
        var isWaveOver = Side(own: false).All(one => one.Turn > turn);
        foreach (var pursuer in _units.Where(one => one.Quarry == unit))
        {
            (pursuer.Quarry, pursuer.HasOrder) = (null, false);
            // The enemies of the next wave still wait, and the pursuer would walk in among them.
            if (isWaveOver && pursuer.IsMoving)
                Stand(pursuer, EMoveState.StopNormal);
        }
        if (unit.IsOwn)
            _player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { deleted = [unit.Fighter.Id] });
        else
            _player.Send(new SC_DESPAWN_FIELD_OBJECT { objectIds = [unit.Fighter.Id] });
    }
}
