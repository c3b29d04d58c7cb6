/*
 * Holds the state of a rally monster, which `InitData` copies from the server's record. The table
 * row is asked for at each access rather than stored, and selecting the monster opens its panel.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>A giant monster that only rallies can attack. It disappears after some time.</summary>
public sealed class FieldObjectRallyNpc : FieldObjectBoss, IFieldObjectRallyNpc, INeedActionPoint
{
    public int RallyNpcTemplateId { get; private set; }
    public ERallyNpcType RallyNpcType { get; private set; }
    public DateTime SpawnTime { get; private set; }
    public DataCenter.FieldObjectRallyNpc.DataNode? Node => this.GetRallyNpcNode();
    /// <summary>
    /// A missing row gives 0, which callers can't tell from a row whose cost is 0.
    /// </summary>
    public int NeedActionPoint => Node?.ActionPoint ?? 0;

    public override string GetName() => this.GetRallyNpcName();

    public override int GetLevel() => 0;

    public override string GetSubTypeString() => RallyNpcType.ToString();

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        // The base class has already run here; data of another type leaves the id, type and spawn
        // time unchanged.
        if (serverData is not RallyNPCData record)
            return;
        RallyNpcTemplateId = record.rallyNpcTemplateId;
        RallyNpcType = record.rallyNpcType;
        SpawnTime = record.spawnTime;
        UpdateTroopData(record.troop, record.position);
        UpdateTargetOnMeData(record.targetOnMe);
    }

    public override IInputProcessable OnSelect2(Vector2 screenPosition) => OpenPanel("UIFieldObjectRallyNPCLayerPopup");
}
