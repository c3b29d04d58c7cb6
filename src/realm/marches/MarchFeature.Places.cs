/*
 * Turns the live state of marches into messages: a gather point's answer combines the work under
 * way there, the troop holding it and the alliance holding the ground, while a staying troop's
 * entry is built from its march alone.
 */
namespace Realm;

/// <summary>Tells players who gathers or stays at a place, for the place's window.</summary>
internal sealed partial class MarchFeature
{
    private SC_GET_GATHER_OBJECT_DATA DescribeGatherPoint(FieldObjectData? place)
    {
        if (place is not GatherObjectData point)
            return new SC_GET_GATHER_OBJECT_DATA { result = EResultCS.FailedTroopGatherInvalidObject };
        // The point's own amount doesn't yet reflect this work, so the balance below subtracts it:
        // 1000 in the point with 300 gathered shows 700.
        var work = Marches.WorkAt(point);
        var gatherer = Marches.Find(point.troopObjectId)?.Troop;
        // This is the alliance whose territory covers the point, which can differ from the
        // gatherer's alliance; without one, both names are sent empty.
        var holder = Realm.Alliances.Find(Realm.Feature<TerritoryFeature>().HolderAt(point.position)?.AllianceId ?? 0);
        return new SC_GET_GATHER_OBJECT_DATA
        {
            allienceInitial = holder?.Initial ?? "",
            allienceName = holder?.Name ?? "",
            balance = point.amount - work.amount,
            levelTemplateId = point.gatherObjectLevelTemplateId,
            gathererCharacterId = gatherer?.characterId ?? 0,
            gathererCharacterName = gatherer?.characterName ?? "",
            gathererAllianceInitial = gatherer?.allianceInitial ?? "",
            gatherData = work,
        };
    }

    /// <summary>Returns the troop's entry for the lists of troops that stay at a place.</summary>
    public StationTroopData Describe(March march)
    {
        var troop = march.Troop;
        // A troop that doesn't gather shows the time it left the first point of its path, not its
        // arrival. The soldier list and move data are the march's own objects, not copies, so
        // changing them here would change the troop.
        return new StationTroopData
        {
            objectId = troop.objectId,
            characterId = troop.characterId,
            characterName = troop.characterName,
            characterImage = march.Home.characterImage,
            stayStartTime = march.Gathering?.startTime ?? march.Began.UtcDateTime,
            position = Marches.Present(troop).position,
            commanderData =
            [
                .. march.Commanders.Select(static one => new StationCommanderData { templateId = one.templateId, level = one.level }),
            ],
            soldierData = troop.troop.soldierData,
            moveData = march.Move,
        };
    }
}
