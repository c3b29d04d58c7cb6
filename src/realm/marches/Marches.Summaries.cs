/*
 * Turns map objects into short summaries, and tells players which troops head for which places.
 * TellTarget sends a troop's owner the summary of its target, while TellGoal tells those who see a
 * place which marches have it as their goal. March.Goal keeps the goal that was told last, so that
 * a change can be told both at the place left and at the new one. Summaries are built in two
 * steps: Describe picks the class by the kind of object and fills in its own fields, then
 * Summarize adds the common ones.
 */
namespace Realm;

/// <summary>Sends players short descriptions of their troops' targets, which may be out of their sight.</summary>
internal sealed partial class Marches
{
    public void TellTarget(March march)
    {
        // Nothing is sent for a march without an owner, or when the WarningFeature has no summary
        // of the target for this owner.
        if (march.Owner is { } owner && realm.Feature<WarningFeature>().Summarize(owner, march.Move.targetObjectId) is { } target)
            owner.Send(new SC_CHANGE_TROOP_TARGET_SUMMARY_DATA { targeted = [target] });
    }

    // Players who see a place are told which troops march to it, however far away these are.
    private void TellGoal(March march, long goal)
    {
        if (march.Goal == goal)
            return;
        // The new goal must be stored before the lists are built, since they are picked from the
        // marches by Goal. When a listed march switches from 7 to 9, the message for 7 no longer
        // contains it and the one for 9 does. Each message holds the whole list, which is empty
        // once the last march has left. Goal 0 means none, so going from 0 to 9 sends one message
        // only.
        var old = march.Goal;
        march.Goal = goal;
        foreach (var id in new[] { old, goal })
            if (id != 0)
                map.Sight.Tell(
                    new UpdateTargetOnMeData { objectId = id, targetOnMeList = [.. All.Where(one => one.Goal == id).Select(Approach)] }
                );
    }

    private static TargetOnMeData Approach(March march) =>
        new()
        {
            objectId = march.Troop.objectId,
            allianceId = march.Troop.allianceId,
            path = march.Move.path,
        };

    /// <summary>Returns a short description of the object; null for kinds that have none.</summary>
    public FieldObjectSummaryData? Summarize(FieldObjectData? one)
    {
        // The position comes from Present, unlike the id, type and server, which are read from the
        // object itself.
        if (one is null || Describe(one) is not { } summary)
            return null;
        (summary.serverId, summary.objectId, summary.type, summary.position) = (
            one.serverId,
            one.objectId,
            one.type,
            Present(one).position
        );
        return summary;
    }

    /// <summary>
    /// The runtime type chooses the case, and a kind without one gives null, so a new kind needs
    /// its own case to be described. A city's alliance name comes from the TerritoryFeature by its
    /// ruler's id, and is empty without a holder. For a gather point, WorkAt first brings the
    /// amount up to date: 100 seconds at 2.5 a second give 250, if the work hasn't ended yet.
    /// </summary>
    private FieldObjectSummaryData? Describe(FieldObjectData one) =>
        one switch
        {
            CityData city => new CitySummaryData
            {
                characterId = city.characterId,
                characterName = city.characterName,
                characterImage = city.characterImage,
                allianceId = city.allianceId,
                allianceInitial = city.allianceInitial,
                allianceName = realm.Feature<TerritoryFeature>().HolderOf(city.characterId)?.Name ?? "",
            },
            UserTroopData troop => new UserTroopSummaryData
            {
                characterId = troop.characterId,
                characterName = troop.characterName,
                allianceId = troop.allianceId,
                allianceInitial = troop.allianceInitial,
                commanderId = troop.troop.commanderId,
                subCommanderId = troop.troop.subCommanderId,
            },
            NPCData monster => new NPCSummaryData
            {
                templateId = monster.npcTemplateId,
                npcType = monster.npcType,
                level = monster.npcLevel,
            },
            GatherObjectData point => new GatherObjectSummaryData
            {
                levelTemplateId = point.gatherObjectLevelTemplateId,
                gatherData = WorkAt(point),
            },
            MonsterNestData nest => new MonsterNestSummaryData { templateId = nest.templateId, levelTemplateId = nest.levelTemplateId },
            RallyObjectData rally => new RallyObjectSummaryData
            {
                state = rally.state,
                totalSoldierAmount = rally.totalSoldierAmount,
                commanderId = rally.troopData.commanderId,
                characterId = rally.characterId,
                characterName = rally.characterName,
                allianceId = rally.allianceId,
                allianceInitial = rally.allianceInitial,
            },
            RallyNPCData monster => new RallyNPCSummaryData
            {
                templateId = monster.rallyNpcTemplateId,
                rallyNpcType = monster.rallyNpcType,
            },
            RaidBossData boss => new RaidBossSummaryData { templateId = boss.raidBossTemplateid, raidBossType = boss.raidBossType },
            AllianceBuildingData building => new AllianceBuildingSummaryData
            {
                templateId = building.templateId,
                allianceId = building.allianceId,
                allianceInitial = building.allianceInitial,
                constructState = building.constructState,
            },
            CrackObjectData crack => new CrackSummaryData
            {
                templateId = crack.templateId,
                allianceId = crack.allianceId,
                allianceInitial = crack.allianceInitial,
            },
            PassObjectData pass => new PassSummaryData
            {
                templateId = pass.templateId,
                allianceId = pass.allianceId,
                allianceInitial = pass.allianceInitial,
            },
            LokiSanctuaryObjectData holy => new LokiSanctuarySummaryData
            {
                templateId = holy.templateId,
                allianceId = holy.allianceId,
                allianceInitial = holy.allianceInitial,
            },
            _ => null,
        };
}
