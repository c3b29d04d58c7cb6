using System.Numerics;

namespace Verdanth;

/// <summary>The adventure's stage that the player is in: its slots and, in the end, the result from the server.</summary>
public sealed class AdventureFieldContext : FieldContextBase
{
    // How far inside the outermost slots fights are drawn, in map units (see `Rows`).
    private const float RowsMargin = 2;

    private (Vector2 Place, float Distance) _viewBefore;

    // The city's position before the stage, if the camera was over it then; else null. The city may burn down and move during the stage,
    // and the camera then returns to its new position.
    private Vector2? _cityBefore;

    public AdventureFieldContext()
        : base(EClientFieldType.Adventure) => ChangeTerrainData = new AdventureFieldChangeTerrainData();

    /// <summary>The server's last reply to a request for a stage: the stage's index, and the ids for its troops.</summary>
    public SC_ADVENTURE_START_CHECK Instance { get; set; } = new();

    public AdventureAreaDataExtension Area { get; private set; } = null!;
    public MyTroopsSettingData MyTroops { get; private set; } = null!;
    public NPCTroopsSettingData Enemies { get; private set; } = null!;

    /// <summary>When the server began the fight.</summary>
    public DateTime StartTime { get; set; }

    /// <summary>Whether the player has sent a troop somewhere in this fight.</summary>
    public bool HasGivenOrders { get; set; }

    /// <summary>The result of a victory. Once the fight is over, either this or `DefeatData` is set.</summary>
    public SC_ADVENTUREAREA_CLEAR? ClearData { get; set; }
    public SC_ADVENTUREAREA_DEFAULT? DefeatData { get; set; }
    public bool IsFirstCleared { get; set; }

    private static Vector2 StartPosition(DataCenter.AdventureArea.DataNode field) =>
        new(field.CameraNode.CameraStartPositionX, field.CameraNode.CameraStartPositionY);

    public override void Prepare(FieldManager.FieldEntryData entry)
    {
        _viewBefore = (CameraManager.Instance.ViewPointOnField, CameraManager.Instance.DistanceFromViewPoint);
        _cityBefore = CameraManager.Instance.IsCurrentViewCityMine ? MyCharacterContextManager.Instance.CityPosition : null;
        base.Prepare(entry);
        BeginAttempt(AdventureManager.Instance.CurArea!);
    }

    /// <summary>
    /// Starts a new attempt at a stage, with new slots and the camera at its start. Another area may be on another map, which is then
    /// loaded.
    /// </summary>
    public void BeginAttempt(AdventureAreaDataExtension area)
    {
        Area = area;
        if (area.Field.MapIndex != FieldEntryData.MapIndex)
            base.Prepare(FieldManager.FieldEntryData.CreateEntryParam(area.Field.MapIndex, FieldType));
        MyTroops = new MyTroopsSettingData(Area.Field, Instance.userTroops);
        Enemies = new NPCTroopsSettingData(Area.Field, Instance.enemys);
        (ClearData, DefeatData, IsFirstCleared, HasGivenOrders) = (null, null, false, false);
        PlaceCamera();
    }

    /// <summary>The camera's distance from which a screen of 16:9 shows the whole stage.</summary>
    public float LayoutDistance => Area.Field.CameraNode.CameraStartDistance;

    /// <summary>
    /// The camera's distance from which this screen shows the whole stage. On a narrower screen it is longer, or panels would cover the
    /// troops.
    /// </summary>
    public float CameraDistance => LayoutDistance * Math.Max(1, 16f / 9 * Screen.Size.Y / Screen.Size.X);

    /// <summary>
    /// The lowest and the highest y on the map between which a fight is drawn. They are a little inside the outermost slots, so that
    /// neither the clock nor the boss's health bar covers a fight.
    /// </summary>
    public (float Low, float High) Rows =>
        (MyTroops.Slots.Min(static slot => slot.Position.Y) + RowsMargin, MyTroops.Slots.Max(static slot => slot.Position.Y) - RowsMargin);

    public void PlaceCamera()
    {
        CameraManager.Instance.DistanceFromViewPoint = CameraDistance;
        CameraManager.Instance.SetViewPointOnField(StartPosition(Area.Field), teleport: true);
    }

    public void RemoveTroopAll()
    {
        foreach (var slot in MyTroops.Slots.Concat(Enemies.Slots))
            slot.RemoveTroop();
    }

    /// <summary>
    /// Removes the troops, and puts the camera back where it was before. It jumps, since a moving camera would block input on the chapter's
    /// map.
    /// </summary>
    public override void Exit()
    {
        RemoveTroopAll();
        var city = MyCharacterContextManager.Instance.CityPosition;
        CameraManager.Instance.DistanceFromViewPoint = _viewBefore.Distance;
        CameraManager.Instance.SetViewPointOnField(_viewBefore.Place + city - (_cityBefore ?? city), teleport: true);
    }

    /// <summary>Keeps the camera within the stage's battlefield.</summary>
    private sealed class AdventureFieldChangeTerrainData() : FieldChangeTerrainDataBase(EClientFieldType.Adventure)
    {
        public override float Shore => 0;

        protected override Area GetBounds(MapInfo map)
        {
            if (
                !CameraSettingResource.Instance.TryGetFieldCameraInitData(FieldType, out var camera)
                || AdventureManager.Instance.CurArea is not { } area
            )
                return base.GetBounds(map);
            var corner = StartPosition(area.Field) - camera.MoveRange / 2;
            return new Area(corner.X, corner.Y, camera.MoveRange.X, camera.MoveRange.Y);
        }
    }
}
