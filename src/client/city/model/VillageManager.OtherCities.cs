using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Other players' cities that the camera comes near to: the map's pictures of them give way to the whole cities.
public sealed partial class VillageManager
{
    // A camera that only passes by asks for nothing.
    private const double RestSeconds = 0.3;

    // In a city's own radiuses: how near one has to be to be shown, and how far away it is given up.
    private const float Reach = 2;
    private const float Farewell = 2.5f;

    private readonly Dictionary<City, Neighbour> _neighbours = [];
    private readonly Lifetime _otherCitiesWatch = new();

    private sealed class Neighbour
    {
        /// <summary>Ends when the camera leaves the city.</summary>
        public Lifetime Use { get; } = new();

        /// <summary>Null until the server has told of it.</summary>
        public Village? Village;
    }

    /// <summary>The whole city of another player; null where the map's picture of it is shown.</summary>
    public Village? OtherVillageOf(City city) => _neighbours.GetValueOrDefault(city)?.Village.OrNull();

    // In every world that the player enters, as a guest too.
    private void WatchOtherCities()
    {
        _otherCitiesWatch.Clear();
        CameraManager.Instance.OnCameraMovedAfterSetCamera.Listen(_otherCitiesWatch, RefreshOtherVillages);
        CameraManager.Instance.OnCameraZoomedAfterSetCamera.Listen(_otherCitiesWatch, RefreshOtherVillages);
        FieldObjectManager.Instance.OnSpawnCity.Subscribe(_otherCitiesWatch, _ => RefreshOtherVillages());
    }

    private void RefreshOtherVillages()
    {
        var isNear = CameraManager.Instance.CurrentLod <= LODViewResource.Instance.EventLOD;
        foreach (var city in _neighbours.Keys)
            if (!isNear || !IsWithin(city, Farewell))
                LeaveOtherCity(city);
        if (!isNear)
            return;
        foreach (var view in FieldObjectManager.Instance.FieldObjects.Values)
            if (
                view is City { IsDeinitializing: false, CityObjectData.IsMyCity: false } city
                && IsWithin(city, Reach)
                && !_neighbours.ContainsKey(city)
            )
                VisitOtherCity(city);
    }

    // From within a city its neighbours are whole as far as they can be seen: the map's pictures have houses three times as large.
    private static bool IsWithin(City city, float radiuses)
    {
        var camera = CameraManager.Instance;
        return Vector2.Distance(city.GetWorldPosition(), camera.ViewPointOnField) < city.GetRadius() * radiuses
            || LODViewResource.IsVillageView(camera.CurrentLod)
                && camera.ViewBox2D.Grown(city.GetRadius()).Contains(city.GetWorldPosition());
    }

    private void VisitOtherCity(City city)
    {
        var neighbour = _neighbours[city] = new Neighbour();
        city.OnDespawn.Listen(neighbour.Use, _ => LeaveOtherCity(city));
        city.OnPositionChanged.Listen(neighbour.Use, position => neighbour.Village.OrNull()?.MoveTo(position));
        neighbour.Use.Run(async token =>
        {
            await Wait.Seconds(RestSeconds, token);
            var place = city.CityObjectData!;
            var data = city.VillageData ?? await Describe(place);
            // The view may stand for another city by now.
            token.ThrowIfCancellationRequested();
            if (data is null)
                return;
            city.VillageData = data;
            var village = InitVillage(city.Owner.Position, city.GetRelationship(), place.CharacterId, place.GetName());
            if (village is null)
                return;
            neighbour.Village = village;
            village.OnInitializeVillageData(data);
            await Wait.Until(() => village.IsInitialize, token);
            village.PostInitializeForOtherCity(place);
            city.ShowRepresentBuilding(false);
        });
    }

    private void LeaveOtherCities()
    {
        foreach (var city in _neighbours.Keys)
            LeaveOtherCity(city);
    }

    private void LeaveOtherCity(City city)
    {
        if (!_neighbours.Remove(city, out var neighbour))
            return;
        neighbour.Use.Dispose();
        if (neighbour.Village.OrNull() is { } village)
        {
            _cells.Remove(village.CharacterId);
            village.Owner.DestroyNow();
        }
        if (!city.IsDeinitializing)
            city.ShowRepresentBuilding(true);
    }

    // Null when the server refuses, or tells of no temple that there is.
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
        var buildings = WithoutDecorations(answer.buildings);
        if (HasImpossibleTemple(buildings))
            return null;
        var data = new LatestVillageData();
        data.InitializeWithNetworkMessage(buildings, civilization);
        foreach (var kind in answer.decorations)
        foreach (var index in kind.posIndex)
            data.Decorations.Put(kind.templateId, index);
        return data.TempleData is null ? null : data;
    }
}
