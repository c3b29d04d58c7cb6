using System.Numerics;

namespace Verdanth;

/// <summary>Moves the camera to objects and selects them.</summary>
public sealed partial class CameraManager
{
    // Real seconds to wait for an object to appear after the camera has reached it.
    private const double SpawnSeconds = 5;

    // A building that the camera shows may end up this far from the middle of the screen, as fractions of the screen's width and height.
    private static readonly Vector2 MaxOffCentre = new(0.17f, 0.12f);

    // About the camera's distance, in map units, when it has come from the map to show a building. Within the city it doesn't zoom.
    private const float ShowingDistance = 94;

    /// <summary>
    /// Returns the object that shows a target on the map, or null while there is none. For a troop that stays in a place, such as a gather
    /// point, that is the place. For a rally that still gathers, it is the leader's city.
    /// </summary>
    public Func<ICameraFocusable, IInputProcessable?> FindTarget { get; set; } =
        static target => FindObject(target) is { IsComponentSpawned: true } shown ? shown : null;

    /// <summary>Moves the camera to a target, selects it and follows it.</summary>
    public async Task MoveToTargetFieldObjectAndSelect(ICameraFocusable? target)
    {
        if (target is null)
            return;
        await UISceneManager.Instance.ShowLand();
        using var _ = LockCamera("MoveToTargetFieldObjectAndSelect");
        await CameraSettingResource.Instance.TryCameraAction(target);
        if (await Select(target) is ICameraFocusable followed)
            SetCameraTrackingTarget(followed);
    }

    /// <summary>Moves the camera to a target without zooming, and selects it.</summary>
    public async Task MoveToTargetAndSelectWithBoundary(ICameraFocusable? target)
    {
        if (target is null)
            return;
        using var _ = LockCamera("MoveToTargetAndSelectWithBoundary");
        var place = HoldWithin(target.GetWorldPosition(), DistanceFromViewPoint);
        if (!Geometry.Same(ViewPointOnField, place))
            await MoveToTarget(place, AutoMoveDuration);
        await Select(target);
    }

    /// <summary>Moves the camera to a target and waits until the target is shown. Returns null if it doesn't appear in time.</summary>
    public async Task<IInputProcessable?> MoveToAndFind(ICameraFocusable target)
    {
        await UISceneManager.Instance.ShowLand();
        using var _ = LockCamera("MoveToAndFind");
        await CameraSettingResource.Instance.TryCameraAction(target);
        return await WaitFor(target);
    }

    /// <summary>
    /// Moves the camera to a building of the city. To keep more of the city in view, the building may be shown beside the middle of the
    /// screen.
    /// </summary>
    public Task FocusTo(ICameraFocusable building)
    {
        var place = PlaceToShow(building.GetWorldPosition());
        return building.IsInvisible
            ? MoveToTarget(place, AutoMoveDuration)
            : CameraSettingResource.Instance.TryCameraAction(new OffCentre(building, place));
    }

    /// <summary>A building that is shown beside the middle of the screen. `Place` is the point at which the camera looks.</summary>
    private sealed record OffCentre(ICameraFocusable Building, Vector2 Place) : ICameraFocusable
    {
        public CameraActionTargetType GetCameraActionTargetType() => Building.GetCameraActionTargetType();

        public long GetObjectId() => Building.GetObjectId();

        public Vector2 GetWorldPosition() => Place;

        public NetworkMessage.EFieldObjectType GetObjectType() => Building.GetObjectType();
    }

    // Returns where the camera looks to show a building: as near to the city's middle as `MaxOffCentre` allows.
    private Vector2 PlaceToShow(Vector2 building)
    {
        var width = Breadth * MathF.Min(DistanceFromViewPoint, ShowingDistance);
        var room = new Vector2(width, width * Screen.Size.Y / Screen.Size.X) * MaxOffCentre;
        return building + Vector2.Clamp((MyCityPosition ?? building) - building, -room, room);
    }

    private static FieldObjectCommon? FindObject(ICameraFocusable target)
    {
        if (target.GetObjectType() == NetworkMessage.EFieldObjectType.Memorial)
            return MemorialManager.Instance.GetMemorialData((int)target.GetObjectId());
        var id = target switch
        {
            FieldObjectTroop { IsStay: true } troop => troop.StayingInfo.StayAt,
            RallyInfoData { IsGathering: true } rally => rally.LeaderCity.GetObjectId(),
            _ => target.GetObjectId(),
        };
        return FieldObjectContextManager.Instance.GetFieldObject(id);
    }

    private async Task<IInputProcessable?> Select(ICameraFocusable target)
    {
        var found = await WaitFor(target);
        if (found is not null)
            FieldObjectTouchManager.Instance.SelectFieldObject(found);
        return found;
    }

    private async Task<IInputProcessable?> WaitFor(ICameraFocusable target)
    {
        IInputProcessable? found = null;
        var end = TimeUtil.UnscaledTime + SpawnSeconds;
        await Wait.Until(
            () => (found = FindTarget(target)) is not null || TimeUtil.UnscaledTime > end,
            GameStarter.CancellationTokenOnGameExit
        );
        return found;
    }
}
