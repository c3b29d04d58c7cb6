using NetworkMessage;

namespace Realm;

/// <summary>The three kinds tell the same things, each in a record of its own.</summary>
internal sealed partial class ConquestFeature
{
    private readonly record struct Holding(string Initial, string Name, string Leader, AllianceSymbol Symbol, ETerritoryState Land);

    private Holding HoldingOf(Conquest one) =>
        Territory.Holders.FirstOrDefault(holder => holder.Id == one.AllianceId) is { } held
            ? new(held.Initial, held.Name, Realm.People.Find(held.Members[0])?.Name ?? "", held.Symbol, ETerritoryState.Activate)
            : new("", "", "", new AllianceSymbol(), ETerritoryState.Deactivate);

    private FieldObjectData Describe(Conquest one)
    {
        var holding = HoldingOf(one);
        var square = TerritoryFeature.SquareAround(PlaceOf(one), Realm.Tables.FieldObjectOccupiedBuilding.GetDataNode(one.Kind)!.TerritorySize);
        FieldObjectData record = one.Kind switch
        {
            EFieldObjectType.Crack => new CrackObjectData { @@ },
            EFieldObjectType.Pass => new PassObjectData { @@ },
            _ => new LokiSanctuaryObjectData { allianceLeaderName = holding.Leader, @@ },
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
            EFieldObjectType.Crack => new UpdateCrackData { ## },
            EFieldObjectType.Pass => new UpdatePassData { ## },
            _ => new UpdateLokiSanctuaryData { allianceLeaderName = holding.Leader, ## },
        };
        change.objectId = one.ObjectId;
        return change;
    }
}
