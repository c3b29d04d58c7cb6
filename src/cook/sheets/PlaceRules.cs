/*
 * Finds rows of map objects that load well but would fail in play, and hands each fault to the
 * delegate it was given instead of stopping. Cracks, passes and sanctuaries share CheckStronghold,
 * because all three take their opening times from FieldObjectOccupiedBuilding.
 */
using DataCenter;
using NetworkMessage;

namespace Cook.Sheets;

/// <summary>Checks what the game's code relies on in the tables of bosses, memorials, cracks, passes and sanctuaries.</summary>
internal sealed class PlaceRules(DataTables tables, Action<string, string, string> fault)
{
    public void Check()
    {
        // A boss without attacks passes, as there is nothing to draw; one whose weights are 0 and
        // 0 does not.
        foreach (var boss in tables.FieldObjectRaidBoss.DataList)
            if (boss.AttackAnimationList.Length > 0 && boss.AttackAnimationList.Sum(attack => attack.Prob) < 1)
                fault("FieldObjectRaidBoss", boss.Id, "the weights of its attacks must come to at least 1: one is drawn by them");
        foreach (var memorial in tables.FieldObjectMemorial.DataList.Where(memorial => memorial.StatDataList.Length == 0))
            fault("FieldObjectMemorial", memorial.Id, "it needs a 'StatData': that is what waking it gives");

        foreach (var crack in tables.FieldObjectCrack.DataList)
            CheckStronghold("FieldObjectCrack", crack.Id, EFieldObjectType.Crack, crack.CrackType, crack.RefNodeBy_AssetId());
        foreach (var pass in tables.FieldObjectPass.DataList)
            CheckStronghold("FieldObjectPass", pass.Id, EFieldObjectType.Pass, pass.PassType, pass.RefNodeBy_AssetId());
        foreach (var one in tables.FieldObjectLokiSanctuary.DataList)
            CheckStronghold(
                "FieldObjectLokiSanctuary",
                one.Id,
                EFieldObjectType.LokiSanctuary,
                one.LokiSanctuaryType,
                one.RefNodeBy_AssetId()
            );
    }

    /// <summary>
    /// The state setting is found by the name of the enum value, so 'SubType' must be spelt exactly
    /// like it. A missing row for the kind and a missing 'SubType' both end as null and give the
    /// same fault. An asset that is null is passed over here; only one with an empty list of looks
    /// is reported.
    /// </summary>
    private void CheckStronghold(string table, string id, EFieldObjectType kind, Enum subType, DataCenter.FieldObjectAsset.DataNode? asset)
    {
        var settings = tables.FieldObjectOccupiedBuilding.GetDataNode(kind)?.OccupiedBuildingStateSettingList;
        var setting = settings?.FirstOrDefault(one => one.SubType == subType.ToString());
        if (setting is null)
            fault(table, id, $"FieldObjectOccupiedBuilding has no state setting for {subType}: it would never open");
        else if (!setting.KeepOpened && setting.OpenedMinute is null)
            fault(table, id, $"the state setting for {subType} needs 'openedMinute' unless it has 'keepOpened'");
        if (asset is { ObjectResourceList.Length: 0 })
            fault(table, id, $"its asset {asset.Id} has no look");
    }
}
