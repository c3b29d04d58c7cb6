using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The monsters of a nest. When the nest is attacked they come out and fight in front of it, and after a victory they go back in. The
/// server doesn't know them as an object: this client makes them with the nest's id, and applies the nest's fight to them.
/// </summary>
public sealed class FieldObjectNestBand(FieldObjectMonsterNest nest) : FieldObjectTroop
{
    // Map units from the nest's middle down to the position where its monsters fight.
    private const float FightDistance = 12;
    private const float DragonFightDistance = 20;

    // Seconds for which the monsters celebrate a victory before they go back in.
    private const float CheerSeconds = 4;

    private IDisposable? _return;

    public FieldObjectMonsterNest Nest => nest;

    /// <summary>Whether the nest's only monster is a dragon.</summary>
    public bool IsDragon => FieldObjectType == EFieldObjectType.RaidBoss;

    /// <summary>Whether the dragon has won and is flying back to the top of its nest.</summary>
    public bool FliesHome { get; private set; }

    public override string GetName() => nest.GetNameBesideLevel();

    public override int GetLevel() => nest.GetLevel();

    protected override bool ShouldBeOccludedByFog => true;
    protected override bool ShowsPath => false;

    /// <summary>From far away only the nest's icon is shown.</summary>
    public override bool NeedToSpawn() => IsFieldView && base.NeedToSpawn();

    /// <summary>Lets the monsters come out, fight or go back in, as the server's state of the nest's fight demands.</summary>
    public void Follow(FieldObjectBattleData battle, EObjectSpawnReason reason)
    {
        if (battle.state == EBattleState.Battle)
        {
            _return?.Dispose();
            FliesHome = false;
        }
        if (!IsAlive)
        {
            if (battle.state == EBattleState.Battle)
                ComeOut(battle, reason);
            return;
        }
        var hasFought = IsInBattle;
        Update(new UpdateTroopBattleData { battleData = battle });
        Update(
            new UpdateTroopSoldierData
            {
                soldierData = [.. GetSoldiersLeft(battle)],
                radius = ServerRadius,
                battleRange = ServerRadius,
            }
        );
        if (hasFought && !IsInBattle)
            _return = Util.DelayedCall(IsDragon ? FlyHome : GoIn, CheerSeconds);
    }

    private void FlyHome()
    {
        FliesHome = true;
        _return = Util.DelayedCall(GoIn, RaidBoss.FlightSeconds);
    }

    private void GoIn()
    {
        Leave(EDestroyReason.DeleteLatest);
        nest.OnLeft.Raise(false);
    }

    /// <summary>Lets the monsters die, because the nest has lost its fight.</summary>
    public void Fall()
    {
        if (!IsAlive)
            return;
        Defeat();
        Leave(EDestroyReason.DeleteLatest);
    }

    /// <summary>Removes the monsters, because they are beaten or back in the nest, or because the nest is removed too.</summary>
    public void Leave(EDestroyReason reason)
    {
        _return?.Dispose();
        if (!IsAlive)
            return;
        FieldObjectUpdater.Instance.DelFieldObject(this);
        Clear(reason);
    }

    private void ComeOut(FieldObjectBattleData battle, EObjectSpawnReason reason)
    {
        var isDragon = DataContext.Tables.CommanderBasic.GetDataNodeByIndex(battle.commanderId)?.AnimationKey == DragonBody.Who;
        var place = nest.Position - new Vector2(0, isDragon ? DragonFightDistance : FightDistance);
        InitData(
            new FieldObjectData
            {
                serverId = nest.ServerId,
                objectId = nest.ObjectId,
                dataType = nest.FieldObjectDataType,
                type = isDragon ? EFieldObjectType.RaidBoss : EFieldObjectType.NPC,
                position = place,
                radius = nest.ServerRadius,
                battleData = battle,
            },
            reason
        );
        UpdateTroopData(
            new TroopData
            {
                commanderId = battle.commanderId,
                subCommanderId = battle.subCommanderId,
                soldierData = [.. GetSoldiersLeft(battle)],
                troopBattleRange = nest.ServerRadius,
                moveData = new FieldObjectMoveData { path = [place], targetPosition = place },
                targetRelationData = new FieldObjectTargetRelationData(),
            },
            place
        );
        FieldObjectUpdater.Instance.AddFieldObject(this);
        // The component that draws a dragon is created at once, so that the player sees the dragon take off. That component then raises
        // `OnLeft`. If there is none, `OnLeft` is raised here.
        if (isDragon && nest.IsComponentSpawned)
            Update_Manageble();
        if (!IsComponentSpawned)
            nest.OnLeft.Raise(true);
    }

    // Returns the soldiers that are left of each kind, in the same proportions as at the start.
    private IEnumerable<SoldierData> GetSoldiersLeft(FieldObjectBattleData battle)
    {
        var left = MathUtil.SafeDivide((float)battle.curSoldierAmount, battle.maxSoldierAmount, 0);
        return (nest.LevelDataNode?.TroopNode.SoldierList ?? []).Select(kind =>
            SoldierData.Of(kind.RefNodeBy_Id()?.TemplateId ?? 0, (long)MathF.Ceiling(kind.Count * left))
        );
    }
}
