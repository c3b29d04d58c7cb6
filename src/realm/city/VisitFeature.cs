namespace Realm;

/// <summary>Shows a visitor another character's city. A computer-played neighbour's is laid out by `TownPlan`.</summary>
internal sealed class VisitFeature : Feature
{
    protected override void Begin() => On<CS_VIEW_VILLAGE>((visitor, message) => visitor.Send(Describe(message.objectId)));

    // Returns a message without buildings if there is no such city.
    private SC_VIEW_VILLAGE Describe(long cityId)
    {
        if (Realm.Players.FirstOrDefault(player => player.Part<Character>().CityId.objectId == cityId) is { } owner)
            return new SC_VIEW_VILLAGE
            {
                buildings = [.. owner.Part<City>().Buildings.Values],
                decorations = DecorationFeature.LayoutOf(owner),
            };
        return Realm.Feature<MapFeature>().Find(cityId) is CityData city ? new TownPlan(Realm.Tables, city).Draw() : new SC_VIEW_VILLAGE();
    }
}
