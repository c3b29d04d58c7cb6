/*
 * Turns a Conquest into what clients are told about it. Describe builds the full record that is
 * put on the map, and DescribeChange the update sent when a place changes; both take the holder's
 * details from HoldingOf. The king's name isn't part of a Conquest: it lives only in the
 * sanctuary's record on the map, so each new record copies it from the one before through KingAt.
 */
namespace Realm;

/// <summary>Makes the records of cracks, passes and the sanctuary. All three tell the same, but each has a type of its own.</summary>
internal sealed partial class ConquestFeature
{
    private readonly record struct Holding(string Initial, string Name, AllianceSymbol Symbol, ETerritoryState Land);

    /// <summary>Shows this name as the king's at the sanctuary. The king stays in office when nobody holds the sanctuary.</summary>
    public void ShowKing(string name)
    {
        foreach (var one in All)
        {
            // Cracks, passes and places without a record on the map fail the type test. An
            // unchanged name is skipped, so that nothing is sent for it.
            if (Map.Find(one.ObjectId) is not LokiSanctuaryObjectData sanctuary || sanctuary.allianceLeaderName == name)
                continue;
            // Must come before DescribeChange, which reads the name back from this record. Enter
            // isn't needed, since the state and its timer stay as they are.
            sanctuary.allianceLeaderName = name;
            Map.Sight.Tell(DescribeChange(one));
        }
    }

    // Returns the name that the last call of `ShowKing` has put into the sanctuary's record.
    private string KingAt(Conquest one) => (Map.Find(one.ObjectId) as LokiSanctuaryObjectData)?.allianceLeaderName ?? "";

    /// <summary>
    /// Falls back to empty texts and a new symbol when no alliance is found. After Release has set
    /// AllianceId to 0, for example, the place is described with empty names and Deactivate.
    /// </summary>
    private Holding HoldingOf(Conquest one) =>
        Realm.Alliances.Find(one.AllianceId) is { } held
            ? new(held.Initial, held.Name, held.Symbol, ETerritoryState.Activate)
            : new("", "", new AllianceSymbol(), ETerritoryState.Deactivate);

    /// <summary>
    /// The place's spot must exist, or this throws; Begin removes places without one before it
    /// describes the rest.
    /// </summary>
    private FieldObjectData Describe(Conquest one)
    {
        var holding = HoldingOf(one);
        // The size comes from the row of the kind alone, so all cracks claim equally large
        // squares, whatever their level.
        var square = TerritoryFeature.SquareAround(
            PlaceOf(one),
            Realm.Tables.FieldObjectOccupiedBuilding.GetDataNode(one.Kind)!.TerritorySize
        );
        // The last case takes every kind but Crack and Pass, so a new kind needs a case of its
        // own. The templateId is the spot's SpawnId, by which ConquestRow finds the row, and not
        // the SpotId that the Conquest keeps.
        FieldObjectData record = one.Kind switch
        {
            EFieldObjectType.Crack => new CrackObjectData
            {
                allianceId = one.AllianceId,
                allianceInitial = holding.Initial,
                allianceName = holding.Name,
                symbol = holding.Symbol,
                territoryState = holding.Land,
                firstRewarded = one.IsFirstRewarded,
                templateId = SpotOf(one)!.SpawnId,
                buildingState = one.State,
                buildingStateLastUpdateTime = one.Since,
                occupationFlags = square,
            },
            EFieldObjectType.Pass => new PassObjectData
            {
                allianceId = one.AllianceId,
                allianceInitial = holding.Initial,
                allianceName = holding.Name,
                symbol = holding.Symbol,
                territoryState = holding.Land,
                firstRewarded = one.IsFirstRewarded,
                templateId = SpotOf(one)!.SpawnId,
                buildingState = one.State,
                buildingStateLastUpdateTime = one.Since,
                occupationFlags = square,
            },
            _ => new LokiSanctuaryObjectData
            {
                allianceLeaderName = KingAt(one),
                allianceId = one.AllianceId,
                allianceInitial = holding.Initial,
                allianceName = holding.Name,
                symbol = holding.Symbol,
                territoryState = holding.Land,
                firstRewarded = one.IsFirstRewarded,
                templateId = SpotOf(one)!.SpawnId,
                buildingState = one.State,
                buildingStateLastUpdateTime = one.Since,
                occupationFlags = square,
            },
        };
        record.type = one.Kind;
        record.radius = PlaceFeature.RadiusOf(Realm.Tables, one.Kind);
        return record;
    }

    /// <summary>
    /// Call this after the Conquest has its new values, as Enter does. The update leaves out the
    /// template and the squares, which don't change with state or holder.
    /// </summary>
    private FieldObjectUpdateData DescribeChange(Conquest one)
    {
        var holding = HoldingOf(one);
        FieldObjectUpdateData change = one.Kind switch
        {
            EFieldObjectType.Crack => new UpdateCrackData
            {
                allianceId = one.AllianceId,
                allianceInitial = holding.Initial,
                allianceName = holding.Name,
                symbol = holding.Symbol,
                territoryState = holding.Land,
                firstRewarded = one.IsFirstRewarded,
                serverId = Realm.WorldId,
                state = one.State,
                stateLastUpdateTime = one.Since,
            },
            EFieldObjectType.Pass => new UpdatePassData
            {
                allianceId = one.AllianceId,
                allianceInitial = holding.Initial,
                allianceName = holding.Name,
                symbol = holding.Symbol,
                territoryState = holding.Land,
                firstRewarded = one.IsFirstRewarded,
                serverId = Realm.WorldId,
                state = one.State,
                stateLastUpdateTime = one.Since,
            },
            _ => new UpdateLokiSanctuaryData
            {
                allianceLeaderName = KingAt(one),
                allianceId = one.AllianceId,
                allianceInitial = holding.Initial,
                allianceName = holding.Name,
                symbol = holding.Symbol,
                territoryState = holding.Land,
                firstRewarded = one.IsFirstRewarded,
                serverId = Realm.WorldId,
                state = one.State,
                stateLastUpdateTime = one.Since,
            },
        };
        change.objectId = one.ObjectId;
        return change;
    }
}
