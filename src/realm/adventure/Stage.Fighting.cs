using System.Numerics;
using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>
/// All go for the nearest of the other side by themselves. The player's troops do so until they have orders, and again when they have come where
/// they were sent, or the enemy that they were sent at is beaten. Whoever is sent at an enemy from afar charges: the first blow is a hard one.
/// After the first stage of all, enemies come in two turns or more: who holds back waits until those before him have fallen.
/// By themselves the player's troops leave alone who waits: there is room for another charge.
/// </summary>
internal sealed partial class Stage : IArena
{
    private const float Reach = 2 * Radius + 1;

    // A pursuer takes a new way when its quarry is this far from where it was going.
    private const float Stray = 3;

    // A charge needs this long a run-up.
    private const float RunUp = 6;
    private const double Charge = 5;

    // A boss stands long enough for more than one charge, and his last words can be read.
    private const double PaceOfBoss = 0.5;
    private static readonly TimeSpan LastWords = TimeSpan.FromSeconds(2.4);

    private sealed class Unit(Fighter fighter, TroopData troop, float speed)
    {
        public Fighter Fighter => fighter;
        public TroopData Troop => troop;
        public FieldObjectData Shown => fighter.Shown;
        public float Speed => speed;
        public bool IsOwn => fighter.Owner is not null;
        public bool IsMoving => troop.moveData.state == EMoveState.Move;

        /// <summary>An enemy waits at its place until those of earlier turns are beaten, or until somebody comes.</summary>
        public int Turn { get; init; }

        public bool IsBoss { get; init; }

        /// <summary>It does what the player has told it, and nothing else.</summary>
        public bool HasOrder { get; set; }

        /// <summary>How far it has come since it last stood.</summary>
        public float Run { get; set; }

        /// <summary>Nobody stops it on its way to where the player has sent it.</summary>
        public bool IsUnderway => HasOrder && IsMoving;

        public bool IsCharging => HasOrder && Run >= RunUp;

        /// <summary>Whom it is after; null for nobody.</summary>
        public Unit? Quarry { get; set; }
    }

    /// <summary>Sends a troop at an enemy or to a place, or without a target halts it. False when it is not one of this stage's own.</summary>
    public bool Order(long troopId, MoveTargetData? target)
    {
        if (_began is null || Side(own: true).FirstOrDefault(one => one.Fighter.Id == troopId) is not { } unit)
            return false;
        var quarry = Side(own: false).FirstOrDefault(one => one.Fighter.Id == target?.targetObjectId);
        if (quarry is not null && unit.Fighter.Fights.Exists(fight => fight.OpponentOf(unit.Fighter) == quarry.Fighter))
            return true;
        // A fight that has its last blow is over in a moment. It goes at an enemy then.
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

    // The beaten are seen for a moment longer.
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
        // A boss is seen for longer than who has beaten him and then fell himself.
        foreach (var won in loser.Fighter.Fights.Where(one => one.Winner == loser.Fighter).ToArray())
            Decide(won);
        _player.Send(new SC_FIELD_OBJECT_BATTLE_LOSE { targetIds = [new ObjectIdType(loser.Fighter.Id)] });
        Remove(loser);
    }

    // That of the enemies who have set out.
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
        var isAtIt = Vector2.Distance(unit.Shown.position, quarry.Shown.position) <= Reach;
        if (isAtIt && !quarry.IsUnderway)
            Engage(unit, quarry);
        else if (!unit.IsMoving || Vector2.Distance(unit.Troop.moveData.targetPosition, quarry.Shown.position) > Stray)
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
        // Who was sent at an enemy that has gone on is still after it.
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
                    Pace = PaceOfBoss,
                    LastLook = LastWords,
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
        if (Turn > turn)
        {
            _setOutAt = _realm.Now + SecondRest;
            _ownSetOutAt = Side(own: false).Any(one => one.Turn > Turn) ? _setOutAt + OwnRest : _setOutAt;
            if (Side(own: false).FirstOrDefault(one => one.IsBoss && one.Turn == Turn) is { } boss)
                Say(boss, "Greeting");
        }
        foreach (var pursuer in _units.Where(one => one.Quarry == unit))
            (pursuer.Quarry, pursuer.HasOrder) = (null, false);
        if (_began is null)
            return;
        if (unit.IsOwn)
            _player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { deleted = [unit.Fighter.Id] });
        else
            _player.Send(new SC_DESPAWN_FIELD_OBJECT { objectIds = [unit.Fighter.Id] });
    }
}
