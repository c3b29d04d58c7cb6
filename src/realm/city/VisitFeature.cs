using NetworkMessage;

namespace Realm;

/// <summary>
/// What can be visited: other players' cities, seen from near, and worlds. Cities that nobody plays look as they would have grown.
/// </summary>
internal sealed class VisitFeature : Feature
{
    protected override void Begin()
    {
        On<CS_VIEW_VILLAGE>((visitor, message) => visitor.Send(Describe(message.objectId)));
        var opened = Realm.Now.UtcDateTime;
        Realm.Utility.On<CU_KINGDOM_SUMMARY_LIST>(_ => new UC_KINGDOM_SUMMARY_LIST
        {
            revision = 1,
            data = [new KingdomSummaryInfo { serverId = RealmHost.ServerId, openTime = opened }],
        });
    }

    // Without buildings it is no city.
    private SC_VIEW_VILLAGE Describe(long cityId)
    {
        if (Realm.Players.FirstOrDefault(player => player.Part<Character>().CityId.objectId == cityId) is { } owner)
            return new SC_VIEW_VILLAGE
            {
                buildings = [.. owner.Part<City>().Buildings.Values],
                decorations = DecorationFeature.LayoutOf(owner),
            };
        return Realm.Feature<MapFeature>().Find(cityId) is CityData city
            ? new TownPlan(Realm.Tables, city).Draw()
            : new SC_VIEW_VILLAGE { buildings = [], decorations = [] };
    }
}
