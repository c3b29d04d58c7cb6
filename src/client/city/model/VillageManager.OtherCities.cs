using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Another player's city that the camera comes near to: the map's picture of it gives way to the whole city. There is one at a time.
public sealed partial class VillageManager
{
    // A camera that only passes by asks for nothing.
    private const double RestSeconds = 0.3;

    // In a city's own radiuses: how near one has to be to be shown, and how far away it is given up.
    private const float Reach = 2,
        Farewell = 2.5f;

    private readonly Lifetime _otherVillageUse = new(),
        _otherCitiesWatch = new();

    /// <summary>The map's view of the city that the camera is near to.</summary>
    public City? OtherCity { get; private set; }

    /// <summary>Null until the server has told of it.</summary>
    public Village? OtherVillage { get; private set; }

    // In every world that the player enters, as a guest too.
    private void WatchOtherCities()
    {
        _otherCitiesWatch.Clear();
        CameraManager.Instance.OnCameraMovedAfterSetCamera.Listen(_otherCitiesWatch, RefreshNearestOtherCityVillage);
        CameraManager.Instance.OnCameraZoomedAfterSetCamera.Listen(_otherCitiesWatch, RefreshNearestOtherCityVillage);
        FieldObjectManager.Instance.OnSpawnCity.Subscribe(_otherCitiesWatch, _ => RefreshNearestOtherCityVillage());
    }

    private void RefreshNearestOtherCityVillage()
    {
        var isNear = CameraManager.Instance.CurrentLod <= LODViewResource.Instance.EventLOD;
        if (isNear && FindNearestOtherCity() is { } nearest)
        {
            if (nearest != OtherCity)
                VisitOtherCity(nearest);
        }
        else if (OtherCity is { } last && (!isNear || !IsWithin(last, Farewell)))
            LeaveOtherCity();
    }

    private static City? FindNearestOtherCity()
    {
        City? nearest = null;
        foreach (var view in FieldObjectManager.Instance.FieldObjects.Values)
            if (
                view is City { CityObjectData.IsMyCity: false } city
                && IsWithin(city, Reach)
                && (nearest is null || DistanceTo(city) < DistanceTo(nearest))
            )
                nearest = city;
        return nearest;
    }

    // From within a city its neighbour is whole as far as it can be seen.
    private static bool IsWithin(City city, float radiuses)
    {
        var camera = CameraManager.Instance;
        return DistanceTo(city) < city.GetRadius() * radiuses
            || LODViewResource.IsVillageView(camera.CurrentLod)
                && camera.ViewBox2D.Grown(city.GetRadius()).Contains(city.GetWorldPosition());
    }

    private static float DistanceTo(City city) => Vector2.Distance(city.GetWorldPosition(), CameraManager.Instance.ViewPointOnField);

    private void VisitOtherCity(City city)
    {
        LeaveOtherCity();
        OtherCity = city;
        city.OnDespawn.Listen(_otherVillageUse, _ => LeaveOtherCity());
        city.OnPositionChanged.Listen(_otherVillageUse, position => OtherVillage.OrNull()?.MoveTo(position));
        _otherVillageUse.Run(async token =>
        {
            await Wait.Seconds(RestSeconds, token);
            var place = city.CityObjectData!;
            var data = city.VillageData ?? await Describe(place);
            // The view may stand for another city by now.
            token.ThrowIfCancellationRequested();
            if (data is null)
                return;
            city.VillageData = data;
            OtherVillage = InitVillage(city.Owner.Position, city.GetRelationship(), place.CharacterId, place.Nickname);
            OtherVillage?.OnInitializeVillageData(data);
            await Wait.Until(() => OtherVillage is { IsInitialize: true }, token);
            OtherVillage!.PostInitializeForOtherCity(place);
            city.ShowRepresentBuilding(false);
        });
    }

    private void LeaveOtherCity()
    {
        if (OtherCity is not { } city)
            return;
        OtherCity = null;
        _otherVillageUse.Clear();
        if (OtherVillage.OrNull() is { } village)
        {
            _cells.Remove(village.CharacterId);
            village.Owner.DestroyNow();
        }
        OtherVillage = null;
        if (!city.IsDeinitializing)
            city.ShowRepresentBuilding(true);
    }

    // Null when the server refuses, or tells of no temple.
    private static async Task<LatestVillageData?> Describe(FieldObjectCity city)
    {
        var civilization = city.CivilType;
        if (
            await NetworkManager.Instance.Send<SC_VIEW_VILLAGE>(
                new CS_VIEW_VILLAGE { objectId = city.ObjectId },
                waitForPrevPacketResponse: true
            )
            is not { } answer
        )
            return null;
        var data = new LatestVillageData();
        data.InitializeWithNetworkMessage(WithoutDecorations(answer.buildings), civilization);
        foreach (var kind in answer.decorations)
        foreach (var index in kind.posIndex)
            data.Decorations.Put(kind.templateId, index);
        return data.TempleData is null ? null : data;
    }
}
