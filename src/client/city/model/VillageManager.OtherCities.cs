using System.Numerics;
using ClientNetwork;

namespace Verdanth;

// Other players' cities. When the camera comes near to one, the map's picture of it is replaced by the whole city.
public sealed partial class VillageManager
{
    // How long the camera must be near a city before the server is asked for it, so that a camera that only passes by asks for nothing.
    private const double RestSeconds = 0.3;

    // Distance from the camera to a city's middle, in radiuses of the city, within which its buildings replace its picture on the map.
    private const float ShowDistance = 2;

    // Distance from the camera to a city's middle, in radiuses of the city, beyond which its picture replaces its buildings again.
    private const float RemoveDistance = 2.5f;

    private readonly Dictionary<City, OtherCity> _otherCities = [];
    private readonly Lifetime _otherCitiesWatch = new();

    private sealed class OtherCity
    {
        /// <summary>Ends when the camera has left the city.</summary>
        public Lifetime Use { get; } = new();

        /// <summary>Null until the server has sent the city's buildings.</summary>
        public Village? Village;
    }

    /// <summary>Returns the whole city of another player; null while the map shows its picture instead.</summary>
    public Village? OtherVillageOf(City city) => _otherCities.GetValueOrDefault(city)?.Village.OrNull();

    // Begins to show and remove other players' cities as the camera moves.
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
        foreach (var city in _otherCities.Keys)
            if (!isNear || !IsWithin(city, RemoveDistance))
                LeaveOtherCity(city);
        if (!isNear)
            return;
        foreach (var view in FieldObjectManager.Instance.FieldObjects.Values)
            if (
                view is City { IsDeinitializing: false, CityObjectData.IsMyCity: false } city
                && IsWithin(city, ShowDistance)
                && !_otherCities.ContainsKey(city)
            )
                VisitOtherCity(city);
    }

    // Whether the camera is near a city. While the camera is low enough to show single buildings, every city in view counts as near.
    // Otherwise some would be drawn as pictures, whose houses are three times as large.
    private static bool IsWithin(City city, float radiuses)
    {
        var camera = CameraManager.Instance;
        return Vector2.Distance(city.GetWorldPosition(), camera.ViewPointOnField) < city.GetRadius() * radiuses
            || LODViewResource.IsVillageView(camera.CurrentLod)
                && camera.ViewBox2D.Grown(city.GetRadius()).Contains(city.GetWorldPosition());
    }

    private void VisitOtherCity(City city)
    {
        var entry = _otherCities[city] = new OtherCity();
        city.OnDespawn.Listen(entry.Use, _ => LeaveOtherCity(city));
        city.OnPositionChanged.Listen(entry.Use, position => entry.Village.OrNull()?.MoveTo(position));
        entry.Use.Run(async token =>
        {
            await Wait.Seconds(RestSeconds, token);
            var place = city.CityObjectData!;
            var data = city.VillageData ?? await RequestCity(place);
            // By now the view may have been reused for another city.
            token.ThrowIfCancellationRequested();
            if (data is null)
                return;
            city.VillageData = data;
            var village = InitVillage(city.Owner.Position, city.GetRelationship(), place.CharacterId, place.GetName());
            if (village is null)
                return;
            entry.Village = village;
            village.OnInitializeVillageData(data);
            await Wait.Until(() => village.IsInitialize, token);
            village.PostInitializeForOtherCity(place);
            city.ShowRepresentBuilding(false);
        });
    }

    private void LeaveOtherCities()
    {
        foreach (var city in _otherCities.Keys)
            LeaveOtherCity(city);
    }

    private void LeaveOtherCity(City city)
    {
        if (!_otherCities.Remove(city, out var entry))
            return;
        entry.Use.Dispose();
        if (entry.Village.OrNull() is { } village)
        {
            _cells.Remove(village.CharacterId);
            village.Owner.DestroyNow();
        }
        if (!city.IsDeinitializing)
            city.ShowRepresentBuilding(true);
    }

    // Asks the server for the buildings and decorations of a city. Returns null when the server refuses, or sends no temple or one with an
    // unknown level.
    private static async Task<LatestVillageData?> RequestCity(FieldObjectCity city)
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
