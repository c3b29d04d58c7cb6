using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows the pointers that help to find things: the arrow to the player's city, a badge and a ring at the target to which the player drags
/// troops, the pin on a position that the player has picked, and the guiding hand. Each is made at its first use.
/// </summary>
[FrameOrder(100)]
public sealed partial class IndicatorManager : ComponentSingleton<IndicatorManager>
{
    // Canvas units between a position and the pointer over it.
    private const float PointerGap = 10;

    // The smallest radius of a circle around the player's city, in map units. The arrow to the city is hidden as soon as the camera sees
    // the edge of this circle.
    private const float MinCityRadius = 5;

    // The arrow to the player's city is hidden as soon as the camera sees the edge of a circle around the city. The circle's radius is this
    // part of the radius of the city's ground, but at least `MinCityRadius`.
    private const float CityRadiusPart = 0.7f;

    // On the map at the farthest zoom, a pin shows the position to which the camera returns when the player zooms in with the mouse's
    // wheel. The pin is hidden if that position is nearer to the player's city than this part of the screen's height.
    private const float MinPinDistance = 0.12f;

    // Radius of the flash where the player ends a drag, in pixels of a screen that is 720 high.
    private const float FlashRadius = 46;

    private UIVillageIndicatorDataWidget? _myVillageIndicator;
    private UIFieldInteractionIndicatorDataWidget? _fieldInteractionIndicator;
    private UIIndicatorBase? _fieldSelectorPin,
        _returnPin;
    private UITroopRaidBossHP? _troopRaidBossHP;
    private GroundMark? _focusRing,
        _dropFlash;
    private FieldObjectCommon? _focusTarget;

    private static Vector2 MyVillage => MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition);

    // --- The arrow to the player's city

    /// <summary>
    /// Returns the point that is `radius` map units away from the target, on the straight line from the target to the middle of what the
    /// camera sees.
    /// </summary>
    public static Vector2 GetClosetPointFromScreenCenter(Vector2 target, float radius) =>
        target - GetDirectionFromScreenCenterToTarget(target) * radius;

    public static Vector2 GetDirectionFromScreenCenterToTarget(Vector2 target) =>
        Geometry.Direction(target - CameraManager.Instance.ViewPointOnField);

    public static float GetDistanceToMyVillage() => Vector2.Distance(MyVillage, CameraManager.Instance.ViewPointOnField);

    public static bool ShouldShowMyVillageIndicator()
    {
        if (!VillageManager.IsCreated || !VillageManager.Instance.MyVillageInitialized)
            return false;
        if (CameraManager.Instance.CurrentLod < ELevelOfDetail.LOD3 || !UIManager.Instance.AreFloatingsEnabled.Value)
            return false;
        if (
            FieldManager.Instance.GetCurrFieldStateMachine()?.CanGoToMyVillage() == false
            || FieldObjectConstructionManager.Instance.IsMyCityTeleporting
        )
            return false;
        var ground = FieldObjectManager.Instance.GetFieldObject(MyCharacterContextManager.Instance.CityObjectId)?.BattleReach ?? 0;
        var rim = GetClosetPointFromScreenCenter(MyVillage, MathF.Max(MinCityRadius, ground * CityRadiusPart));
        var seen = UIManager.Instance.GameWorldPositionToScreenPoint(rim.X, rim.Y);
        var screen = UIManager.Instance.ScreenSize;
        return seen.X <= 0 || seen.Y <= 0 || seen.X > screen.X || seen.Y > screen.Y;
    }

    private void UpdateMyVillageIndicator()
    {
        if (!ShouldShowMyVillageIndicator())
        {
            Hide(_myVillageIndicator);
            return;
        }
        if (Show(ref _myVillageIndicator, IndicatorResource.Instance.MyVillageIndicatorTemplate) is not { } arrow)
            return;
        arrow.SetDistance((long)GetDistanceToMyVillage());
        arrow.PointTo(GetDirectionFromScreenCenterToTarget(MyVillage));
    }

    // --- Dragging and dropping

    /// <summary>
    /// Shows a badge over the target of a drag, which tells what happens if the player lets go there. With null the badge is hidden.
    /// </summary>
    public void ShowIndicator(IInputVisualizableProxy? target, long distance, bool showDistance)
    {
        if (target is null)
        {
            HideIndicator();
            return;
        }
        var look = IndicatorResource.Instance;
        if (Show(ref _fieldInteractionIndicator, look?.FieldInteractionIndicatorTemplate) is not { } badge)
            return;
        badge.ShowDistance = showDistance;
        badge.SetDistance(distance);
        badge.SetInteractionType(
            target is IFieldObject one
                ? look!.GetInteractionType(one.GetObjectType(), one.GetRelationship())
                : EInteractionType.EInteractionWait
        );
        badge.Place = Over(target.GetWorldPosition() + new Vector2(0, target.GetIndicatorOffsetY()));
    }

    public void HideIndicator() => Hide(_fieldInteractionIndicator);

    /// <summary>Draws a ring around an object while the dragging finger is over it.</summary>
    public void OnFocus(IFieldObject target, Vector2 position)
    {
        if (target is not FieldObjectCommon one)
            return;
        var isOurGatherPoint = one.FieldObjectType == EFieldObjectType.GatherObject && one.IsMineOrAlly();
        if (isOurGatherPoint || Vector2.Distance(one.GetWorldPosition(), position) > one.GetVisualRadius())
        {
            EndFocus();
            return;
        }
        var look = IndicatorResource.Instance;
        if (Make(ref _focusRing, look?.FXIndicatorTargetReady, Owner) is not { } ring)
            return;
        ring.Place(one.GetWorldPosition(), one.GetVisualRadius());
        if (_focusTarget == one)
            return;
        _focusTarget = one;
        var isNobodys = one.FieldObjectType == EFieldObjectType.AllianceResourceObject;
        ring.Play(look!.DragActionColor.Get(isNobodys ? ERelationship.None : RelationshipHelper.GetShownRelationship(one), Color.White));
    }

    public void EndFocus()
    {
        _focusTarget = null;
        _focusRing.OrNull()?.Stop();
    }

    /// <summary>
    /// Plays a flash where the player has let go of dragged troops. Its colour shows the relationship of `target` to the player; `target`
    /// is null on open ground.
    /// </summary>
    public void PlayEffect(IRelationShip? target, Vector2 position)
    {
        var look = IndicatorResource.Instance;
        if (Make(ref _dropFlash, look?.FXIndicatorTargetPoint, Owner) is not { } flash)
            return;
        flash.Place(position, FlashRadius * SpatialUIManager.UnitsToPixel);
        flash.Play(look!.DragAndDropActionColor.Get(RelationshipHelper.GetShownRelationship(target), Color.White));
    }

    private void OnDrag(DragIndicator? drag)
    {
        ShowIndicator(drag?.Target, drag?.Distance ?? 0, drag?.Distance is not null);
        if (drag?.Target is IFieldObject target)
            OnFocus(target, FieldObjectTouchManager.Instance.FieldInputGrabbableProxy.GetWorldPosition());
        else
            EndFocus();
    }

    // --- The pin on a picked position

    public void ShowFieldSelectorPin(Vector2 position)
    {
        Show(ref _fieldSelectorPin, IndicatorResource.Instance.FieldSelectorPinTemplate);
        SetFieldSelectorPinPosition(position);
    }

    public void SetFieldSelectorPinPosition(Vector2 position)
    {
        if (_fieldSelectorPin.OrNull() is { IsVisible: true } pin)
            pin.Place = Over(position);
    }

    public void HideFieldSelectorPin() => Hide(_fieldSelectorPin);

    // On the map at the farthest zoom, shows a pin at the position to which the camera returns when the player zooms in with the mouse's
    // wheel. At the player's city no pin is needed, since the city has an icon.
    private void UpdateReturnPin()
    {
        var camera = CameraManager.Instance;
        if (
            !camera.IsFilterView
            || camera.PlaceOfReturn is not { } place
            || Vector2.Distance(place, MyVillage) < MinPinDistance * camera.ViewBox2D.Height
            || Show(ref _returnPin, IndicatorResource.Instance.FieldSelectorPinTemplate) is not { } pin
        )
            Hide(_returnPin);
        else
            pin.Place = Over(place);
    }

    // --- The raid boss's health

    /// <summary>Shows a boss's health at the top of the screen, unless another boss is shown already.</summary>
    public void ShowTroopRaidBossHP(FieldObjectRaidBoss boss)
    {
        if (_troopRaidBossHP.OrNull()?.RaidBoss is null)
            Show(ref _troopRaidBossHP, IndicatorResource.Instance.FieldObjectRaidBossHpTemplate)?.Initialize(boss);
    }

    /// <summary>The bar with a boss's health; null before its first use.</summary>
    public SceneObject? RaidBossBar => _troopRaidBossHP.OrNull()?.Owner;

    /// <summary>Hides the health bar if it shows this boss.</summary>
    public void HideTroopRaidBossHP(FieldObjectRaidBoss? boss)
    {
        if (_troopRaidBossHP.OrNull()?.RaidBoss == boss)
            Hide(_troopRaidBossHP);
    }

    // --- What all pointers share

    protected override void OnCreated()
    {
        base.OnCreated();
        NewInputManager.Instance.OnInputHappened.Listen(Life, TurnOffFocusPosition);
        FieldObjectTouchManager.Instance.OnDragIndicator.Listen(Life, OnDrag);
    }

    // Runs after the camera has moved.
    protected override void OnLateFrame()
    {
        if (GameStarter.GameWillExit)
            return;
        UpdateMyVillageIndicator();
        UpdateReturnPin();
        FollowQuestTarget();
    }

    private static Vector2 Over(Vector2 place) =>
        UIManager.Instance.GameWorldPositionToScreenPoint(place.X, place.Y) + new Vector2(0, PointerGap);

    private T? Show<T>(ref T? widget, AssetRef<Template>? template)
        where T : UIIndicatorBase
    {
        if (template is null || Make(ref widget, template, UIManager.Instance.IndicatorCanvas.Owner) is not { } shown)
            return null;
        shown.IsVisible = true;
        return shown;
    }

    private static void Hide(UIIndicatorBase? widget)
    {
        if (widget.IsAlive())
            widget.IsVisible = false;
    }

    private T? Make<T>(ref T? widget, AssetRef<Template>? template, SceneObject parent)
        where T : Component
    {
        if (!widget.IsAlive())
            widget = template is { } address ? Assets.Get<Template>(address.Address).EndWith(Life).Value?.Make<T>(parent) : null;
        return widget;
    }
}
