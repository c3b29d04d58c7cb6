using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A place for one troop on a stage. Before the fight its troop is made by the client, in the fight by the server. Both have the id that
/// the server has sent in advance.
/// </summary>
public sealed class TroopSlot
{
    // Map units.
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

    /// <summary>The troop's first direction, in degrees clockwise from the map's top.</summary>
    public int Rotation { get; }

    /// <summary>The table row of the enemy on this slot; null for the player's slots.</summary>
    public DataCenter.AdventureArea.AdventureEnemySlotNode? Enemy { get; init; }

    /// <summary>The troop that the player has placed here; null for none. It stays set after the troop has left the field.</summary>
    public TroopSlotSaveData? Placement { get; set; }

    /// <summary>The record of this slot's troop; null while the troop isn't on the field, such as after its defeat.</summary>
    public FieldObjectTroop? FieldObjectTroop => FieldObjectContextManager.Instance.GetTroop(ObjectId);

    /// <summary>Fills in the fields that all kinds of troops share. Returns the data for the record's field `troop`.</summary>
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
