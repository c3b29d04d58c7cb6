using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>A spot of a stage. Its troop has the id that the server promised: at first one made here, after the start the server's.</summary>
public sealed class TroopSlot
{
    private const float Radius = 4;

    public TroopSlot(int mapIndex, int slotIndex, int spotId, List<AdventureObjectSpawnParam> promised)
    {
        var spots = DataContext.Tables.AdventureFieldSpawnSpots.FieldMapInfoList.FirstOrDefault(map => map.Index == mapIndex);
        var spot = spots?.SpotDataList.FirstOrDefault(one => one.TemplateId == spotId);
        SlotIndex = slotIndex;
        ObjectId = promised.Find(one => one.slotIndex == slotIndex)?.objectId ?? 0;
        Position = MathUtil.SwizzleXY(spot?.Position ?? Vector3.Zero);
        Rotation = spot?.Rotation ?? 0;
    }

    public int SlotIndex { get; }
    public long ObjectId { get; }
    public Vector2 Position { get; }

    /// <summary>Degrees clockwise from up.</summary>
    public int Rotation { get; }

    /// <summary>Null for the player's slots.</summary>
    public DataCenter.AdventureArea.AdventureEnemySlotNode? Enemy { get; init; }

    /// <summary>What the player has placed here; null for nothing. It outlasts the troop.</summary>
    public TroopSlotSaveData? Placement { get; set; }

    /// <summary>Null while none stands on the field, as after its defeat.</summary>
    public FieldObjectTroop? FieldObjectTroop => FieldObjectContextManager.Instance.GetTroop(ObjectId);

    /// <summary>Fills in what all records of a troop that stands here share.</summary>
    public TroopData Describe(FieldObjectData record, int commanderId, int subCommanderId, List<SoldierData> soldiers)
    {
        var total = soldiers.Sum(static kind => kind.amount);
        record.objectId = ObjectId;
        record.dataType = EFieldObjectDataType.InstanceDungeon;
        record.position = Position;
        record.radius = Radius;
        record.battleData = new FieldObjectBattleData
        {
            maxSoldierAmount = total,
            curSoldierAmount = total,
            commanderId = commanderId,
            subCommanderId = subCommanderId,
        };
        return new TroopData
        {
            commanderId = commanderId,
            subCommanderId = subCommanderId,
            soldierData = [.. soldiers],
            moveData = new FieldObjectMoveData { path = [Position], targetPosition = Position },
            targetRelationData = new FieldObjectTargetRelationData(),
        };
    }

    public void RemoveTroop()
    {
        if (Enemy is not null)
        {
            FieldObjectContextManager.Instance.DestroyFieldObject(ObjectId, EDestroyReason.ChunkSync, force: true);
            return;
        }
        MyTroopContextMananger.Instance.DeleteUserTroopData([ObjectId]);
        TroopManager.Instance.On_Delete_SCOUT_OR_TROOP_DATA([ObjectId]);
    }
}
