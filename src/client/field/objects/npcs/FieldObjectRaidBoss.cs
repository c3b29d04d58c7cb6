/*
 * Keeps the state of a raid boss on the map and helps decide when it spawns. `InitData` fills that
 * state from the server's record, so the id and type hold only defaults before it runs. The table
 * row is asked for again at each access and can be null.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The boss monster that a whole kingdom fights.</summary>
public sealed class FieldObjectRaidBoss : FieldObjectBoss, IFieldObjectRaidBoss
{
    public int RaidBossTemplateId { get; private set; }
    public ERaidBossType RaidBossType { get; private set; }
    public DataCenter.FieldObjectRaidBoss.DataNode? RaidBossNode => this.GetRaidBossNode();
    /// <summary>
    /// Null is interpolated as nothing, so without a row the key is just `RaidBoss_`.
    /// </summary>
    public string? TroopInfoString => StringTable.GetTroopInfoString($"RaidBoss_{RaidBossNode?.Id}");

    /// <summary>Whether the camera looks at a point near the boss, within the radius that the boss's row names.</summary>
    public bool IsLookedAt =>
        Vector2.Distance(CameraManager.Instance.ViewPointOnField, GetWorldPosition()) <= RaidBossNode?.RaidBossCombatStuffAreaRadius;

    public override string GetName() => this.GetRaidBossName();

    public override int GetLevel() => 0;

    public override string GetSubTypeString() => RaidBossType.ToString();

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not RaidBossData record)
            return;
        RaidBossTemplateId = record.raidBossTemplateid;
        RaidBossType = record.raidBossType;
        UpdateTroopData(record.troop, record.position);
        UpdateTargetOnMeData(record.targetOnMe);
    }

    /// <summary>
    /// `&amp;&amp;` binds first, so the base check alone suffices. Without a row the radius is
    /// null, which makes `IsLookedAt` false.
    /// </summary>
    public override bool NeedToSpawn() => base.NeedToSpawn() || IsLookedAt && FieldGame.Current.CanSpawn(FieldObjectDataType);

    public override IInputProcessable OnSelect2(Vector2 screenPosition) => OpenPanel("UIFieldObjectRaidBossTroopLayerPopup");
}
