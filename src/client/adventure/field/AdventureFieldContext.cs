using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The stage that is being fought: its slots, and at the end the server's verdict.</summary>
public sealed class AdventureFieldContext : FieldContextBase
{
    private const float RowsRim = 2;

    private (Vector2 Place, float Distance) _viewBefore;

    // Where the player's city stood, when the view before the stage was over it; else null. The city may burn down and move meanwhile.
    private Vector2? _cityBefore;

    public AdventureFieldContext()
        : base(EClientFieldType.Adventure) => ChangeTerrainData = new AdventureFieldChangeTerrainData();

    /// <summary>The server's answer to the last start check: the stage's index, and the ids of its troops.</summary>
    public SC_ADVENTURE_START_CHECK Instance { get; set; } = new();

    public AdventureAreaDataExtension Area { get; private set; } = null!;
    public MyTroopsSettingData MyTroops { get; private set; } = null!;
    public NPCTroopsSettingData Enemies { get; private set; } = null!;

    /// <summary>When the server began the fight.</summary>
    public DateTime StartTime { get; set; }

    /// <summary>The player has sent a troop somewhere in this fight.</summary>
    public bool HasGivenOrders { get; set; }

    /// <summary>One of the two is set from the result on.</summary>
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

    /// <summary>Empty slots with the ids of the last start check, and the camera at its start. The next stage may lie on other ground.</summary>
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

    /// <summary>From which a screen of 16:9 shows the whole stage, for which that is laid out.</summary>
    public float LayoutDistance => Area.Field.CameraNode.CameraStartDistance;

    /// <summary>The same for this screen: on a narrower one the camera steps back, or the troops would stand behind the panels.</summary>
    public float CameraDistance => LayoutDistance * Math.Max(1, 16f / 9 * Screen.Size.Y / Screen.Size.X);

    /// <summary>From the lowest to the highest row of a fight: a little within those where troops wait, to be clear of the clock and the boss's bar.</summary>
    public (float Low, float High) Rows =>
        (MyTroops.Slots.Min(static slot => slot.Position.Y) + RowsRim, MyTroops.Slots.Max(static slot => slot.Position.Y) - RowsRim);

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

    /// <summary>The camera is back at once: a flight would hold the input while the chapter's map lies over it.</summary>
    public override void Exit()
    {
        RemoveTroopAll();
        var city = MyCharacterContextManager.Instance.CityPosition;
        CameraManager.Instance.DistanceFromViewPoint = _viewBefore.Distance;
        CameraManager.Instance.SetViewPointOnField(_viewBefore.Place + city - (_cityBefore ?? city), teleport: true);
    }

    /// <summary>Keeps the camera on the battlefield, of which a nearer view shows a part.</summary>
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
