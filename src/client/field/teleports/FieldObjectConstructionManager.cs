using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Lets the player place something on the map: the preview of the player's city for a teleport, or a new building of the alliance. Only one
/// of the two can be placed at a time.
/// </summary>
public sealed partial class FieldObjectConstructionManager : ComponentSingleton<FieldObjectConstructionManager>
{
    private const string PreviewPopup = "UITeleportPreviewLayerPopup";
    private const float GlideSeconds = 0.3f;

    private readonly ReactiveProperty<EConstructionModeType> _mode = new();

    // This lifetime begins when the camera starts to fly to the position, and ends when the player stops placing something.
    private readonly Lifetime _placing = new();

    [Listed]
    public ReadOnlyReactiveProperty<EConstructionModeType> ConstructionModeReactive => _mode;
    public TemporaryCity? CityPreview { get; private set; }
    public FieldObjectAllianceBuilding? TemporaryAllianceBuilding { get; private set; }

    /// <summary>Raised with true when the preview of the player's city appears, and with false when it is removed.</summary>
    public Signal<bool> OnTeleportMode { get; } = new();
    public Signal OnExitAllianceBuildingConstructionModeEvent { get; } = new();

    /// <summary>
    /// Shows the preview of the player's city in the middle of the screen, for a teleport item that the player has chosen.
    /// </summary>
    public Task<TemporaryCity?> SpawnCityPreview(DataCenter.ItemNormal.DataNode item) => SpawnCityPreview(item, null);

    /// <summary>
    /// Shows the preview of the player's city at a position, with the teleport item that fits the position. When the preview is dragged to
    /// another position, the item changes if needed.
    /// </summary>
    public Task<TemporaryCity?> SpawnCityPreview(Vector2 position) => SpawnCityPreview(TeleportRules.GetBestItem(position), position);

    /// <summary>
    /// Whether the preview of the player's city is on the screen and its surroundings can be seen. They cannot be seen on the map at the
    /// farthest zoom.
    /// </summary>
    public bool IsCityPreviewInView =>
        CameraManager.Instance is { IsFilterView: false } camera && camera.ViewBox2D.Contains(CityPreview?.GetWorldPosition() ?? default);

    public Task LookAtCityPreview() => LookClosely(PreviewPopup, CityPreview?.GetWorldPosition());

    public void ReleaseCityPreview()
    {
        if (CityPreview is not null)
            LeaveMode();
    }

    /// <summary>
    /// Shows the preview of a new fort or flag in the middle of the screen, for the player to drag to a position. `templateId` is the
    /// building's row.
    /// </summary>
    public async Task EnterAllianceBuildingConstructionMode(int templateId)
    {
        if (
            DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(templateId) is not { } row
            || !await FlyToPlacingView("UIAllianceBuildingPreviewLayerPopup", FindStartPosition(row))
        )
            return;
        var alliance = AllianceManager.Instance;
        var record = new AllianceBuildingData
        {
            type = EFieldObjectType.AllianceBuilding,
            objectId = FieldObjectAllianceBuilding.PreviewId,
            position = CameraManager.Instance.ViewPointOnField,
            allianceId = AllianceManager.MyAllianceId,
            allianceInitial = alliance.Info.Initial,
            symbol = alliance.Info.Symbol,
            templateId = templateId,
            state = ETerritoryState.Activate,
        };
        if (
            FieldObjectContextManager.Instance.CreateFieldObject(record, isFieldSpawnInView: false)
            is not FieldObjectAllianceBuilding building
        )
            return;
        TemporaryAllianceBuilding = building;
        building.SpawnComponent(FieldObjectCommon.EObjectSpawnReason.InOfViewSync);
        EnterMode(EConstructionModeType.AllianceBuilding, building);
        building.UpdateConstruction();
        var placing = _placing.Number;
        if (!await alliance.OpenAllianceBuildingConstructionPopup(building) && _placing.Number == placing)
            LeaveMode();
    }

    // If the new building must adjoin the alliance's territory, returns a position beside the alliance's nearest building, or on the
    // battlefield beside the citadel. Returns null if it need not, or if the player already looks at that nearest building.
    private static Vector2? FindStartPosition(DataCenter.AllianceBuilding.DataNode row)
    {
        if (!row.ConditionNode.TerritoryConnect)
            return null;
        var camera = CameraManager.Instance;
        var neighbours = AllianceManager
            .Instance.AllBuildings.Where(static one => !SVSInfoManager.IsBeyondBattlefield(one.position))
            .Select(static one => (one.position, Size: SizeOf(DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(one.templateId))))
            .ToList();
        if (MyCharacterContextManager.Instance.InSvSServer() && CitadelManager.Position is { } citadel)
            neighbours.Add(
                (citadel, DataContext.Tables.FieldObjectOccupiedBuilding.GetDataNode(EFieldObjectType.LokiSanctuary)?.TerritorySize ?? 0)
            );
        if (neighbours.Count == 0)
            return null;
        var (position, size) = neighbours.MinBy(one => Vector2.Distance(one.position, camera.ViewPointOnField));
        if (camera.ViewBox2D.Contains(position) && LODViewResource.IsFieldView(camera.CurrentLod))
            return null;
        var home = MyCharacterContextManager.Instance.CityPosition - position;
        var side = MathF.Abs(home.X) > MathF.Abs(home.Y) ? new Vector2(MathF.Sign(home.X), 0) : new Vector2(0, MathF.Sign(home.Y));
        return position + side * ((size + SizeOf(row)) * Territory.TerritoryCellSize / 2f);

        static int SizeOf(DataCenter.AllianceBuilding.DataNode? building) => building?.RefNodeBy_BuildingType()?.TerritorySize ?? 0;
    }

    public void ExitAllianceBuildingConstructionMode()
    {
        if (TemporaryAllianceBuilding is not null)
            LeaveMode();
    }

    /// <summary>Ends the placing of the city or the building, and removes the preview from the map.</summary>
    public void LeaveMode()
    {
        // Everything is reset first, since the listeners below call this method again.
        var (city, building) = (CityPreview, TemporaryAllianceBuilding);
        CityPreview = null;
        TemporaryAllianceBuilding = null;
        _placing.Clear();
        if (_mode.Value == EConstructionModeType.None)
            return;
        _mode.Value = EConstructionModeType.None;
        FieldObjectTouchManager.Instance.PlacedObject = null;
        FieldObjectManager.Instance.ShowCollisionBoundaries(false);
        TerrainManager.Instance.DeactivateOffLimit();
        if (city is not null)
        {
            ObjectPool.Keep(city.Owner);
            OnTeleportMode.Raise(false);
        }
        if (building is null)
            return;
        TerrainManager.Instance.ClearTemporaryTerritory();
        FieldObjectContextManager.Instance.DestroyFieldObject(FieldObjectAllianceBuilding.PreviewId, EDestroyReason.OutOfViewSync);
        OnExitAllianceBuildingConstructionModeEvent.Raise();
    }

    private async Task<TemporaryCity?> SpawnCityPreview(DataCenter.ItemNormal.DataNode? item, Vector2? position)
    {
        if (item?.TeleportInfoNode is not { } info || IsMyCityTeleporting || !await FlyToPlacingView(PreviewPopup, position))
            return null;
        if (ObjectPool.Take(FieldObjectResource.Instance.CityPreviewTemplate, Owner)?.Find<TemporaryCity>() is not { } preview)
            return null;
        CityPreview = preview;
        EnterMode(EConstructionModeType.CityMove, preview);
        preview.Initialize(info.TeleportType, position ?? CameraManager.Instance.ViewPointOnField);
        OnTeleportMode.Raise(true);

        var type = position is null ? UITeleportPreviewLayerPopup.PreviewType.Select : UITeleportPreviewLayerPopup.PreviewType.Check;
        var placing = _placing.Number;
        var popup = await UIManager.Instance.OpenLayerPopupAsync<UITeleportPreviewLayerPopup>(
            PreviewPopup,
            panel => panel.SetTeleportInfo(preview, item, type)
        );
        if (_placing.Number != placing)
            popup?.Close();
        else if (popup is null)
            LeaveMode();
        return CityPreview;
    }

    // Moves the camera so that the player can place something. Returns false if the player left the map, or began to place something else,
    // before the camera arrived.
    private async Task<bool> FlyToPlacingView([RowOf("UILayerPopup")] string popupId, Vector2? position)
    {
        LeaveMode();
        var placing = _placing.Number;
        UIManager.Instance.CloseAll();
        await UISceneManager.Instance.ShowLand();
        FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
        await LookClosely(popupId, position);
        return _placing.Number == placing && !GameStarter.GameWillExit;
    }

    private async Task LookClosely([RowOf("UILayerPopup")] string popupId, Vector2? position)
    {
        var placing = _placing.Number;
        if (DataContext.Tables.UILayerPopup.GetDataNode(popupId)?.CameraDistance is { } distance)
            await CameraSettingResource.Instance.TryCameraAction(
                CameraActionTargetType.ForceZoomByDistance,
                CameraSettingResource.CameraActionAdditionalParam.Create(distance)
            );
        if (position is { } place && _placing.Number == placing)
            await CameraManager.Instance.MoveToTarget(place, GlideSeconds);
    }

    private void EnterMode(EConstructionModeType mode, IInputProcessable placed)
    {
        _mode.Value = mode;
        FieldObjectTouchManager.Instance.PlacedObject = () => placed;
        FieldObjectManager.Instance.ShowCollisionBoundaries(true, withMyCity: mode != EConstructionModeType.CityMove);
        TerrainManager.Instance.ActivateOffLimit(mode);
        // Ends the placing of the object when the player zooms in on a city.
        CameraManager.Instance.OnZoomChanged.Listen(
            _placing,
            change =>
            {
                if (LODViewResource.IsVillageView(change.Current))
                    LeaveMode();
            }
        );
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Life.Add(_placing);
        Life.Add(_moveTasks);
    }
}
