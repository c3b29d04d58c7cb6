/*
 * Checks the forced tutorials, their chain of templates, their steps and their actions, and then
 * the order and speakers of the guides. IsSound judges only the form of an action's parameter;
 * whether the game knows a command or place named in it is left to ScriptNameStep, which works on
 * the finished tables. Faults go to the delegate and the walk goes on.
 */
using DataCenter;
using NetworkMessage;
using static DataCenter.EForcedTutorialAction;

namespace Cook.Sheets;

/// <summary>Checks the tutorials. A mistake in their script would leave a new player in front of a locked screen.</summary>
internal sealed class TutorialRules(DataTables tables, Action<string, string, string> fault)
{
    public void Check()
    {
        var script = tables.TutorialForced.DataList;
        for (var i = 0; i < script.Length; i++)
        {
            var (row, next) = (script[i], script.ElementAtOrDefault(i + 1));
            // Templates 10 and 20 must link as 10 to 20 and 20 to 0. After the last row 'next' is
            // null, so 0 is expected and the comparison of ids is false.
            if (row.NextTemplateId != (next?.TemplateId ?? 0) || next?.TemplateId <= row.TemplateId)
                fault("TutorialForced", row.Id, "each template names the one below it, with a higher id, and the last names 0");
            if (!row.StepList.Select(static step => step.Order).SequenceEqual(Enumerable.Range(1, row.StepList.Length)))
                fault("TutorialForced", row.Id, "the steps count from 1 without gaps, in order");
            var actions = row.StepList.SelectMany(static step => step.ActionList).ToList();
            foreach (var action in actions.Where(static action => !IsSound(action.Action, (action.Parameter ?? "").Split(','))))
                fault("TutorialForced", row.Id, $"there is no action '{action.Action}' that takes '{action.Parameter}'");
            if (row.FieldTutorial && !actions.Exists(static action => action.Action == nameof(TutorialCityMoveOut)))
                fault("TutorialForced", row.Id, "a template in the battle's field must leave it by 'TutorialCityMoveOut'");
            CheckSpeakers(
                "TutorialForced",
                row.Id,
                row.StepList.SelectMany(static step => step.ConversationList).Select(static line => line.Character)
            );
        }
        foreach (var guide in tables.TutorialGuide.DataList)
        {
            // The first guide with an order keeps it, and each later one with the same order is
            // reported.
            if (tables.TutorialGuide.DataList.First(other => other.Order == guide.Order) != guide)
                fault("TutorialGuide", guide.Id, "another guide has this 'order'");
            CheckSpeakers("TutorialGuide", guide.Id, guide.StepList.Select(static line => line.Character));
        }
    }

    private void CheckSpeakers(string table, string id, IEnumerable<string?> speakers)
    {
        // OfType drops the lines without a speaker.
        foreach (var speaker in speakers.OfType<string>().Where(speaker => tables.UICharacterSpine.GetDataNode(speaker) is null))
            fault(table, id, $"the speaker '{speaker}' has no row in UICharacterSpine");
    }

    /// <summary>
    /// The fields come from a plain split at commas and keep their spaces, so 'x:1, y:2' has no key
    /// 'y'.
    /// </summary>
    private static bool IsSound(string name, string[] fields)
    {
        if (!Enum.TryParse<EForcedTutorialAction>(name, out var action))
            return false;
        // Fields are counted from 0, and a missing one fails its check instead of throwing.
        // CheckGuideMission tests field 3 before it reads field 2 directly, which proves that
        // field 2 exists. Actions that are not listed pass with any parameter.
        return action switch
        {
            EnterConstructionMode
            or FocusBuilding
            or SelectBuilding
            or StartConstruction
            or UpgradeConstruction
            or WaitConstruction
            or ShowAcquireBalloon
            or RevertAcquireBalloon => Is<EBuildingType>(0),
            SelectConstructionUI => Is<EBuildingType>(1),
            CheckBuildingLevel or CheckConstruction => Is<EBuildingType>(0) && IsWhole(1),
            CheckTimeJob => Is<ETimeJobType>(0) && IsWhole(1),
            CheckGuideMission => IsWhole(0) && IsWhole(1) && IsWhole(3) && fields[2] is "0" or "1",
            GuideBuildingPubChestType => Is<EChestType>(1) && fields.Length == 3,
            GuideEffect or SelectItemUseUI or ToggleHUDUIAnchor or HudCustomActive or BattleBattleTextNpc => fields.Length >= 2,
            HudUnlockPopup or CheckFogAllCleared or ChangeConstructionCategory or BattleFxEnd => IsWhole(0),
            TutorialCityMove => IsWhole(1) && Has("x", "y"),
            NpcSpawn => Has("objectId", "templateId", "noramlDamagePerTurn"),
            UserTroopSpawn => Has("objectId", "soldierTemplateId", "soldierAmount", "noramlDamagePerTurn"),
            TroopMove or Battle => Has("sourceObjId", "targetObjId"),
            TroopDespawn or WaitMoveEnd or WaitBattleStart or WaitBattleEnd or Invincible or FocusNpc => Has("objectId"),
            WaitBelowHpRatio => Has("objectId", "hpRatio"),
            FocusFieldObject => Has("objectId", "cameraDistance"),
            FocusFieldCoord => Has("x", "y", "cameraDistance"),
            BuildingBatch => Has("x", "y"),
            _ => true,
        };

        bool Is<T>(int place)
            where T : struct, Enum => Enum.TryParse<T>(fields.ElementAtOrDefault(place), ignoreCase: true, out _);
        bool IsWhole(int place) => int.TryParse(fields.ElementAtOrDefault(place), out _);
        // Keys may stand in any order but must match in case; what follows the colon is not
        // checked.
        bool Has(params string[] keys) => keys.All(key => fields.Any(field => field.StartsWith($"{key}:", StringComparison.Ordinal)));
    }
}
