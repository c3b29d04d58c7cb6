using System.Numerics;

namespace Verdanth;

/// <summary>A troop or the city in the tutorial's battle. In this battle the client does what the server does in all others.</summary>
public sealed class ClientControlFieldObject(FieldObjectCommon fieldObj, ERelationship relationship)
{
    private readonly List<SoldierData> _soldiersOnSpawned = CopySoldiers(fieldObj);
    private readonly FieldObjectBattleData _battleDataOnSpawned = new()
    {
        targetObjectId = fieldObj.BattleTargetObjectId,
        state = fieldObj.BattleState,
        serverState = fieldObj.ServerBattleState,
        commanderId = fieldObj.PrimaryCommanderId,
        subCommanderId = fieldObj.SecondaryCommanderId,
        ragePoint = fieldObj.RagePoint,
        maxSoldierAmount = fieldObj.MaxSoldierAmount,
        curSoldierAmount = fieldObj.CurSoldierAmount,
        isWander = fieldObj.IsWandering,
    };

    public FieldObjectCommon FieldObj => fieldObj;
    public ERelationship Relationship { get; set; } = relationship;

    /// <summary>The soldiers that this object's blow kills each turn, as a share of the opponent's number at the start.</summary>
    public float NormalDamagePerTurn { get; set; } = 0.01f;

    /// <summary>The soldiers that a skill of this object kills, as a share of the opponent's number at the start.</summary>
    public float SkillDamagePerTurn { get; set; } = 0.01f;
    public int RagePointPerTurn { get; set; } = 100;

    /// <summary>Whether damage is only shown, and costs no soldiers.</summary>
    public bool Invincible { get; set; }

    /// <summary>Where the troop marches to; null while it stands still.</summary>
    public Vector2? Destination { get; private set; }

    public void MoveTo(Vector2 destination, float speed)
    {
        var here = fieldObj.GetWorldPosition();
        var move = new FieldObjectMoveData
        {
            state = EMoveState.Move,
            path = [here, destination],
            pathIndex = 1,
            targetPosition = destination,
            speed = speed,
        };
        fieldObj.Update(new UpdateTroopMoveData { position = here, moveData = move });
        Destination = destination;
    }

    public void StopIfArrived()
    {
        if (Destination is not { } place || fieldObj is FieldObjectTroop troop && troop.GetCurrentMoveStateForTrooper() >= EMoveState.Move)
            return;
        Destination = null;
        fieldObj.Update(
            new UpdateTroopMoveData
            {
                position = place,
                moveData = new FieldObjectMoveData { path = [place], targetPosition = place },
            }
        );
    }

    /// <summary>Lets the object fight `opponent`, or end its fight when that is null.</summary>
    public void Face(ClientControlFieldObject? opponent) =>
        Tell(opponent?.FieldObj.ObjectId ?? 0, fieldObj.RagePoint, fieldObj.CurSoldierAmount);

    /// <summary>
    /// Puts back the state from before the tutorial's battle. For the player's city, which stays when the battle is over.
    /// </summary>
    public void ForgetBattle() => fieldObj.UpdateBattleData(_battleDataOnSpawned);

    public void AddRage(int points) =>
        Tell(fieldObj.BattleTargetObjectId, Math.Min(fieldObj.RagePoint + points, fieldObj.GetMaxRagePoint()), fieldObj.CurSoldierAmount);

    /// <summary>
    /// Kills a share of the soldiers, counted from their number at the start, and returns how many that is. With `Invincible` nobody is
    /// killed, but the returned number is the same.
    /// </summary>
    public long TakeDamage(float share)
    {
        var soldiers = CopySoldiers(fieldObj);
        var lost =
            fieldObj is FieldObjectTroop
                ? Kill(soldiers, share)
                : Math.Min(fieldObj.CurSoldierAmount, (long)(share * fieldObj.MaxSoldierAmount));
        if (Invincible)
            return lost;
        Tell(fieldObj.BattleTargetObjectId, fieldObj.RagePoint, fieldObj.CurSoldierAmount - lost);
        fieldObj.Update(
            new UpdateTroopSoldierData
            {
                soldierData = [.. soldiers],
                radius = fieldObj.ServerRadius,
                battleRange = fieldObj.ServerRadius,
            }
        );
        return lost;
    }

    // Returns copies of the troop's soldiers; none for the city.
    private static List<SoldierData> CopySoldiers(FieldObjectCommon one) =>
        one is FieldObjectTroop troop ? [.. troop.Soldiers.Select(static group => group.Clone())] : [];

    private long Kill(List<SoldierData> soldiers, float share)
    {
        var lost = 0L;
        foreach (var alive in soldiers.FindAll(static one => one.state == ESoldierState.Alive))
        {
            var atFirst = _soldiersOnSpawned.Find(one => one.templateId == alive.templateId)?.amount ?? 0;
            var fallen = Math.Min(alive.amount, (long)(share * atFirst));
            alive.amount -= fallen;
            lost += fallen;
            if (soldiers.Find(one => one.templateId == alive.templateId && one.state == ESoldierState.Dead) is { } dead)
                dead.amount += fallen;
            else
                soldiers.Add(SoldierData.Of(alive.templateId, fallen, ESoldierState.Dead));
        }
        return lost;
    }

    private void Tell(long targetId, int rage, long soldiers) =>
        fieldObj.UpdateBattleData(
            new FieldObjectBattleData
            {
                targetObjectId = targetId,
                state = targetId == 0 ? EBattleState.Idle : EBattleState.Battle,
                serverState = targetId == 0 ? EBattleServerState.NotInBattle : EBattleServerState.BattleStand,
                commanderId = fieldObj.PrimaryCommanderId,
                subCommanderId = fieldObj.SecondaryCommanderId,
                ragePoint = rage,
                maxSoldierAmount = fieldObj.MaxSoldierAmount,
                curSoldierAmount = soldiers,
            }
        );
}
