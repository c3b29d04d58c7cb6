using DataCenter;

namespace Verdanth;

/// <summary>The enemies' slots of a stage.</summary>
public sealed class NPCTroopsSettingData(DataCenter.AdventureArea.DataNode area, List<AdventureObjectSpawnParam> promised)
{
    public List<TroopSlot> Slots { get; } =
    [.. area.AdventureEnemySlotList.Select(row => new TroopSlot(area.MapIndex, row.Index, row.SpotTemplateId, promised) { Enemy = row })];

    /// <summary>The boss's slot; null on a stage without a boss.</summary>
    public TroopSlot? Boss => Slots.Find(static slot => slot.Enemy!.IsBoss);

    /// <summary>The combat power of each enemy, at full strength.</summary>
    public List<double> Powers => Slots.ConvertAll(static slot => DifficultyPowerHelper.CalcDifficultyPower(LevelOf(slot)));

    /// <summary>All enemies' soldiers, at full strength.</summary>
    public List<(DataCenter.Soldier.DataNode? Kind, long Amount)> Soldiers =>
        [.. Slots.SelectMany(static slot => DifficultyPowerHelper.SoldiersOf(LevelOf(slot)))];

    /// <summary>Returns the name of the icon that marks an enemy; null when the troop is no enemy of this stage.</summary>
    public string? MarkOf(long objectId) => Slots.Find(slot => slot.ObjectId == objectId)?.Enemy!.AdventureFloatingUIIcon;

    /// <summary>Puts the enemies on the field before the fight, so that the player can look at them.</summary>
    public void Load()
    {
        foreach (var slot in Slots)
            if (LevelOf(slot) is { } level && level.RefNodeBy_TroopPreset() is { } preset)
                CreateNPCTroop(slot, level, preset);
    }

    /// <summary>Returns the template id of an enemy's leader; 0 when the tables name none.</summary>
    public static int LeaderOf(TroopSlot slot) => TemplateIdOf(LevelOf(slot)?.RefNodeBy_TroopPreset()?.RefNodeBy_MainCommanderBasicSet());

    private static DataCenter.NpcLevel.DataNode? LevelOf(TroopSlot slot) => DataContext.Tables.NpcLevel.GetDataNode(slot.Enemy!.NpcLevelId);

    private static int TemplateIdOf(DataCenter.CommanderBasicSet.DataNode? commander) =>
        commander?.RefNodeBy_CommanderBasicId()?.TemplateId ?? 0;

    private static void CreateNPCTroop(TroopSlot slot, DataCenter.NpcLevel.DataNode level, DataCenter.TroopPreset.DataNode preset)
    {
        List<SoldierData> soldiers = [];
        foreach (var kind in preset.SoldierList)
            if (DataContext.Tables.Soldier.GetDataNode(kind.Id) is { } row)
                soldiers.Add(SoldierData.Of(row.TemplateId, kind.Count));
        var record = new NPCData
        {
            type = EFieldObjectType.NPC,
            npcType = level.RefNodeBy_GroupId()?.NpcType ?? ENPCType.Adventure,
            npcTemplateId = level.TemplateId,
            npcLevel = level.Level ?? 0,
            spawnTime = TimeUtil.Now,
            ownerName = "",
        };
        record.troop = slot.Describe(record, LeaderOf(slot), TemplateIdOf(preset.RefNodeBy_SubCommanderBasicSet()), soldiers);
        FieldObjectContextManager.Instance.CreateFieldObject(record, isFieldSpawnInView: true);
        slot.FieldObjectTroop?.SetDirection(slot.Rotation);
    }
}
