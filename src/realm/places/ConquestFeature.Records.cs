using NetworkMessage;

namespace Realm;

/// <summary>Makes the records of cracks, passes and the sanctuary. All three tell the same, but each has a type of its own.</summary>
internal sealed partial class ConquestFeature
{
    private readonly record struct Holding(string Initial, string Name, string Leader, AllianceSymbol Symbol, ETerritoryState Land);

    private Holding HoldingOf(Conquest one) =>
        Realm.Alliances.Find(one.AllianceId) is { } held
            ? new(held.Initial, held.Name, Realm.People.Find(held.LeaderId)?.Name ?? "", held.Symbol, ETerritoryState.Activate)
            : new("", "", "", new AllianceSymbol(), ETerritoryState.Deactivate);

    private FieldObjectData Describe(Conquest one)
    {
        var holding = HoldingOf(one);
        var square = TerritoryFeature.SquareAround(
            PlaceOf(one),
            Realm.Tables.FieldObjectOccupiedBuilding.GetDataNode(one.Kind)!.TerritorySize
        );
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
                targetOnMe = [],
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
                targetOnMe = [],
            },
            _ => new LokiSanctuaryObjectData
            {
                allianceLeaderName = holding.Leader,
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
                targetOnMe = [],
            },
        };
        record.type = one.Kind;
        record.radius = PlaceFeature.RadiusOf(Realm.Tables, one.Kind);
        return record;
    }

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
                allianceLeaderName = holding.Leader,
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
