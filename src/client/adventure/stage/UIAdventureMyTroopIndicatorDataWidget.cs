using System.Numerics;

namespace Verdanth;

/// <summary>A pointer at the screen's edge to one of the player's troops that is out of view. A tap moves the camera there.</summary>
public sealed class UIAdventureMyTroopIndicatorDataWidget : Component
{
    // The pointer's distance from the sides and from the top and bottom of the screen, in canvas units. It keeps clear of the lists there.
    private static readonly Vector2 Inset = new(300, 130);

    [Required]
    private UIIndicatorBase _pointer;

    [Required]
    private SceneObject _rotationObj;

    [Required]
    private Picture _commander;

    [Required]
    private UIORVEKButton _button;

    private TroopSlot _slot = null!;

    public static void Follow(TroopSlot slot, Lifetime until)
    {
        var template = Assets.Get<Template>("AdventureTroopIndicator").EndWith(until).Value!;
        var widget = template.Make<UIAdventureMyTroopIndicatorDataWidget>(UIManager.Instance.IndicatorCanvas.Owner)!;
        widget._slot = slot;
        widget._commander.Sprite = TroopFaces.OfCommander(slot.Placement?.PrimaryCommanderId ?? 0);
        until.OnEnd(() => widget.Owner.OrNull()?.Destroy());
    }

    protected override void OnCreated() =>
        _button.OnClick.Listen(Life, () => CameraManager.Instance.MoveToTargetAndSelectWithBoundary(_slot.FieldObjectTroop).Forget());

    protected override void OnLateFrame()
    {
        var troop = _slot.FieldObjectTroop;
        _pointer.IsVisible = troop is { IsDefeated: false } && !IsSeen(troop);
        if (!_pointer.IsVisible)
            return;
        var way = IndicatorManager.GetDirectionFromScreenCenterToTarget(troop!.GetWorldPosition());
        var middle = Owner.MakeRect().Size / 2;
        var room = (middle - Inset) / Vector2.Max(Vector2.Abs(way), new Vector2(0.001f));
        _pointer.Place = middle + way * MathF.Min(room.X, room.Y);
        _rotationObj.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.X, -way.Y));
    }

    private static bool IsSeen(FieldObjectTroop troop)
    {
        var nearest = IndicatorManager.GetClosetPointFromScreenCenter(troop.GetWorldPosition(), troop.GetVisualRadius());
        return Lens.Main is not { } lens || new Area(0, 0, 1, 1).Contains(lens.ToViewport(new Vector3(nearest, 0)));
    }
}
