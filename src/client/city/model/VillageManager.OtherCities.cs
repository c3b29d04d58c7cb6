using ClientNetwork;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Another player's city that the camera comes near to: the map's picture of it gives way to the whole city. There is one at a time.
public sealed partial class VillageManager
{
    // A camera that only passes by asks for nothing.
    private const double RestSeconds = 0.3;

    // How far a city is near, in its own radiuses.
    private const float Reach = 2;

    private readonly Lifetime _otherVillageUse = new();

    /// The map's view of the city that the camera is near to.
    public City? OtherCity { get; private set; }

    /// Null until the server has told of it.
    public Village? OtherVillage { get; private set; }

    // Between two cities the last one stays.
    private void RefreshNearestOtherCityVillage()
    {
        if (CameraManager.Instance.CurrentLod > LODViewResource.Instance.EventLOD) LeaveOtherCity();
        else if (FindNearestOtherCity() is { } nearest && nearest != OtherCity) VisitOtherCity(nearest);
    }

    private static City? FindNearestOtherCity()
    {
        City? nearest = null;
        var least = float.MaxValue;
        var place = CameraManager.Instance.ViewPointOnField;
        foreach (var view in FieldObjectManager.Instance.FieldObjects.Values)
        {
            if (view is not City { CityObjectData.IsMyCity: false } city) continue;
            var distance = System.Numerics.Vector2.Distance(city.GetWorldPosition(), place);
            if (distance < least && distance < city.GetRadius() * Reach) (nearest, least) = (city, distance);
        }
        return nearest;
    }

    private void VisitOtherCity(City city)
    {
        LeaveOtherCity();
        OtherCity = city;
        city.OnDespawn.Listen(_otherVillageUse, _ => LeaveOtherCity());
        city.OnPositionChanged.Listen(_otherVillageUse, place => OtherVillage.OrNull()?.MoveTo(place));
        _otherVillageUse.Run(async token =>
        {
            await Wait.Seconds(RestSeconds, token);
            city.VillageData ??= await Describe(city.CityObjectData!);
            token.ThrowIfCancellationRequested();
            if (city.VillageData is not { } data) return;
            OtherVillage = InitVillage(city.Owner.Position, city.GetRelationship(), city.CityObjectData!.CharacterId, city.CityObjectData.Nickname);
            OtherVillage?.OnInitializeVillageData(data);
            await Wait.Until(() => OtherVillage is { IsInitialize: true }, token);
            city.ShowRepresentBuilding(false);
        });
    }

    private void LeaveOtherCity()
    {
        if (OtherCity is not { } city) return;
        OtherCity = null;
        _otherVillageUse.Clear();
        if (OtherVillage.OrNull() is { } village)
        {
            _cells.Remove(village.CharacterId);
            village.Owner.DestroyNow();
        }
        OtherVillage = null;
        city.ShowRepresentBuilding(true);
    }

    // Null when the server refuses, or tells of no temple.
    private static async Task<LatestVillageData?> Describe(FieldObjectCity city)
    {
        var civilization = city.CivilType;
        if (await NetworkManager.Instance.Send<SC_VIEW_VILLAGE>(new CS_VIEW_VILLAGE { objectId = city.ObjectId }, waitForPrevPacketResponse: true) is not { } answer) return null;
        var data = new LatestVillageData();
        data.InitializeWithNetworkMessage(WithoutDecorations(answer.buildings), civilization);
        foreach (var kind in answer.decorations)
            foreach (var index in kind.posIndex) data.Decorations.Put(kind.templateId, index);
        return data.TempleData is null ? null : data;
    }
}
