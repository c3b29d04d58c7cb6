/*
 * Turns the server's messages about cracks, passes and the sanctuary into the occupation data that
 * their shared base class takes. InitData receives the whole object when it spawns and hands its
 * template id, occupation, flags and target mark to InitializeProperties. Update receives a later
 * change and hands only a new occupation to UpdateOccupantProperties. Each class tests for its own
 * message type and leaves other updates to the base class. The sanctuary also keeps its leader's
 * name, which the panel shows as king.
 */
namespace Verdanth;

// The classes for cracks, passes and the sanctuary work alike, but each reads the server's messages for its own kind of building.

/// <summary>A crack in the ground that gives its holder a bonus.</summary>
public sealed class FieldObjectCrack : FieldObjectOccupiedBuilding
{
    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        // The base class reads its data first, whatever the message's type. If the type check
        // below then fails, InitializeProperties is not called.
        base.InitData(serverData, spawnReason);
        if (serverData is not CrackObjectData told)
            return;
        Occupation occupation = new(
            told.allianceId,
            told.allianceInitial,
            told.allianceName,
            told.symbol,
            told.buildingState,
            told.buildingStateLastUpdateTime,
            told.territoryState,
            told.firstRewarded
        );
        InitializeProperties(told.templateId, occupation, told.occupationFlags, told.targetOnMe);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        // A crack's own message goes only to UpdateOccupantProperties; base.Update does not run
        // for it. Template id, occupation flags and target mark are not passed here, only in
        // InitData.
        if (update is UpdateCrackData told)
            UpdateOccupantProperties(
                new(
                    told.allianceId,
                    told.allianceInitial,
                    told.allianceName,
                    told.symbol,
                    told.state,
                    told.stateLastUpdateTime,
                    told.territoryState,
                    told.firstRewarded
                )
            );
        else
            base.Update(update);
    }
}

/// <summary>A pass: the gate between two regions.</summary>
public sealed class FieldObjectPass : FieldObjectOccupiedBuilding
{
    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not PassObjectData told)
            return;
        // Arguments are matched by position, so their order must follow Occupation's parameters.
        // The state is read from buildingState and buildingStateLastUpdateTime here, but from
        // state and stateLastUpdateTime in Update.
        Occupation occupation = new(
            told.allianceId,
            told.allianceInitial,
            told.allianceName,
            told.symbol,
            told.buildingState,
            told.buildingStateLastUpdateTime,
            told.territoryState,
            told.firstRewarded
        );
        InitializeProperties(told.templateId, occupation, told.occupationFlags, told.targetOnMe);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is UpdatePassData told)
            UpdateOccupantProperties(
                new(
                    told.allianceId,
                    told.allianceInitial,
                    told.allianceName,
                    told.symbol,
                    told.state,
                    told.stateLastUpdateTime,
                    told.territoryState,
                    told.firstRewarded
                )
            );
        else
            base.Update(update);
    }
}

/// <summary>The sanctuary in the middle of the map. The leader of the alliance that holds it is king.</summary>
public sealed class FieldObjectLokiSanctuary : FieldObjectOccupiedBuilding
{
    /// <summary>
    /// Empty until the first sanctuary message, then replaced together with the occupation.
    /// </summary>
    public string AllianceLeaderName { get; private set; } = "";

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not LokiSanctuaryObjectData told)
            return;
        AllianceLeaderName = told.allianceLeaderName;
        Occupation occupation = new(
            told.allianceId,
            told.allianceInitial,
            told.allianceName,
            told.symbol,
            told.buildingState,
            told.buildingStateLastUpdateTime,
            told.territoryState,
            told.firstRewarded
        );
        InitializeProperties(told.templateId, occupation, told.occupationFlags, told.targetOnMe);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is not UpdateLokiSanctuaryData told)
        {
            base.Update(update);
            return;
        }
        // Set before the occupation, as in InitData, so that whatever the call below runs reads
        // the new leader rather than the previous one.
        AllianceLeaderName = told.allianceLeaderName;
        UpdateOccupantProperties(
            new(
                told.allianceId,
                told.allianceInitial,
                told.allianceName,
                told.symbol,
                told.state,
                told.stateLastUpdateTime,
                told.territoryState,
                told.firstRewarded
            )
        );
    }
}
