using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Who lives in a nest. They come out when it is attacked, fight before it as a camp's band does, and go back in when they have won. Only this client
/// knows of them: they have the nest's id, and all that the server tells of its fights is theirs.
/// </summary>
public sealed class FieldObjectNestBand(FieldObjectMonsterNest nest) : FieldObjectTroop
{
    // Units of the map from the nest's middle down to where they fight. A dragon would hide it.
    private const float BeforeNest = 12;
    private const float DragonBeforeNest = 20;

    // After a victory they celebrate before they go in.
    private const float CheerSeconds = 4;

    private IDisposable? _return;

    public FieldObjectMonsterNest Nest => nest;

    /// <summary>A dragon comes alone.</summary>
    public bool IsDragon => FieldObjectType == EFieldObjectType.RaidBoss;

    /// <summary>The dragon has won, and is on its way back to the top of its nest.</summary>
    public bool FliesHome { get; private set; }

    public override string GetName() => nest.GetNameBesideLevel();

    public override int GetLevel() => nest.GetLevel();

    protected override bool ShouldBeOccludedByFog => true;
    protected override bool ShowsPath => false;

    /// <summary>Far out the nest's icon stands for them.</summary>
    public override bool NeedToSpawn() => IsFieldView && base.NeedToSpawn();

    /// <summary>The server has told how the nest's fight stands.</summary>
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
                soldierData = [.. Muster(battle)],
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

    /// <summary>The nest's fight is lost.</summary>
    public void Fall()
    {
        if (!IsAlive)
            return;
        Defeat();
        Leave(EDestroyReason.DeleteLatest);
    }

    /// <summary>They are gone: beaten, back inside, or out of sight with their nest.</summary>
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
        var place = nest.Position - new Vector2(0, isDragon ? DragonBeforeNest : BeforeNest);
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
                soldierData = [.. Muster(battle)],
                troopBattleRange = nest.ServerRadius,
                moveData = new FieldObjectMoveData { path = [place], targetPosition = place },
                targetRelationData = new FieldObjectTargetRelationData(),
            },
            place
        );
        FieldObjectUpdater.Instance.AddFieldObject(this);
        // Who sees the nest sees the dragon leave it, and its view tells when.
        if (isDragon && nest.IsComponentSpawned)
            Update_Manageble();
        if (!IsComponentSpawned)
            nest.OnLeft.Raise(true);
    }

    // Each kind by its share of those who are left.
    private IEnumerable<SoldierData> Muster(FieldObjectBattleData battle)
    {
        var left = MathUtil.SafeDivide((float)battle.curSoldierAmount, battle.maxSoldierAmount, 0);
        return (nest.LevelDataNode?.TroopNode.SoldierList ?? []).Select(kind =>
            SoldierData.Of(kind.RefNodeBy_Id()?.TemplateId ?? 0, (long)MathF.Ceiling(kind.Count * left))
        );
    }
}
