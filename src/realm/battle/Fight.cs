using NetworkMessage;

namespace Realm;

/// <summary>A troop against a monster, blow by blow. Both lose soldiers to the other's strength until one side has none left.</summary>
internal sealed class Fight
{
    private static readonly TimeSpan Round = TimeSpan.FromSeconds(1);

    // Equal sides are done after about ten rounds.
    private const double Fierceness = 0.1;

    private readonly RealmHost _realm;
    private readonly MapFeature _map;
    private readonly March _march;
    private readonly NPCData _monster;
    private readonly Action<bool> _ended;
    private ITimer? _next;

    /// <summary>The action learns whether the troop has won.</summary>
    public Fight(RealmHost realm, MapFeature map, March march, NPCData monster, Action<bool> ended)
    {
        (_realm, _map, _march, _monster, _ended) = (realm, map, march, monster, ended);
        SetBattle(_march.Troop, _monster.objectId);
        SetBattle(_monster, _march.Troop.objectId);
        _next = realm.After(Round, Strike);
    }

    public void BreakOff()
    {
        _next?.Dispose();
        SetBattle(_march.Troop, 0);
        SetBattle(_monster, 0);
    }

    private void Strike()
    {
        if (_map.Find(_monster.objectId) is null)
        {
            // Somebody else was faster.
            End(hasWon: true);
            return;
        }
        var (ours, theirs) = (StrengthOf(_march.Troop.troop), StrengthOf(_monster.troop));
        Hurt(_march.Troop, _march.Troop.troop, theirs, _monster.objectId);
        Hurt(_monster, _monster.troop, ours, _march.Troop.objectId);
        if (_monster.battleData.curSoldierAmount == 0)
            End(hasWon: true);
        else if (_march.Troop.battleData.curSoldierAmount == 0)
            End(hasWon: false);
        else
            _next = _realm.After(Round, Strike);
    }

    private void End(bool hasWon)
    {
        var (winner, loser) = hasWon ? (_march.Troop.objectId, _monster.objectId) : (_monster.objectId, _march.Troop.objectId);
        Tell(new SC_FIELD_OBJECT_BATTLE_WIN { winObjectId = new ObjectIdType(winner) });
        Tell(new SC_FIELD_OBJECT_BATTLE_LOSE { targetIds = [new ObjectIdType(loser)] });
        BreakOff();
        _ended(hasWon);
    }

    private void Hurt(FieldObjectData one, TroopData troop, double strength, long by)
    {
        var power = troop.soldierData.Where(IsWell).Select(PowerOf).DefaultIfEmpty(1).Average();
        var fallen = Math.Min(one.battleData.curSoldierAmount, (long)Math.Ceiling(strength * Fierceness / power));
        var left = fallen;
        foreach (var group in troop.soldierData.Where(IsWell).ToArray())
        {
            var taken = Math.Min(left, group.amount);
            left -= taken;
            group.amount -= taken;
            if (troop.soldierData.Find(other => other.templateId == group.templateId && !IsWell(other)) is { } wounded)
                wounded.amount += taken;
            else
                troop.soldierData.Add(
                    new SoldierData
                    {
                        templateId = group.templateId,
                        state = ESoldierState.SligntDamaged,
                        amount = taken,
                    }
                );
        }
        one.battleData.curSoldierAmount -= fallen;
        one.battleData.ragePoint = Math.Min(1000, one.battleData.ragePoint + 100);
        Tell(
            new SC_TROOP_DAMAGE
            {
                data =
                [
                    new DamageData
                    {
                        targetId = new ObjectIdType(one.objectId),
                        attackerIdList = [new ObjectIdType(by)],
                        damage = fallen,
                        ragePoint = one.battleData.ragePoint,
                    },
                ],
            }
        );
        Show(one);
    }

    private double StrengthOf(TroopData troop) => troop.soldierData.Where(IsWell).Sum(group => group.amount * PowerOf(group));

    private double PowerOf(SoldierData group) =>
        _realm.Tables.Soldier.GetDataNodeByIndex(group.templateId) is { } row ? row.AttackPower + row.DefensePower + row.HealthPower : 1;

    private static bool IsWell(SoldierData group) => group.state == ESoldierState.Alive;

    private void SetBattle(FieldObjectData one, long targetId)
    {
        one.battleData.targetObjectId = targetId;
        one.battleData.state = targetId != 0 ? EBattleState.Battle : EBattleState.Idle;
        one.battleData.serverState = targetId != 0 ? EBattleServerState.BattleStand : EBattleServerState.NotInBattle;
        Show(one);
    }

    // The owner's client takes nothing but the whole record of its own troop.
    private void Show(FieldObjectData one)
    {
        if (one == _march.Troop)
            _march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [one] });
        _map.Sight.Tell(new UpdateTroopBattleData { objectId = one.objectId, battleData = one.battleData });
    }

    private void Tell(OBase.Network.INetworkSerializable message) => _map.Sight.Tell(_monster.objectId, message, _march.Owner);
}
