using Engine;

namespace Verdanth;

/// <summary>Goes to things and selects them.</summary>
public sealed partial class CameraManager
{
    // Real seconds that an object may take to appear after the camera has come to it.
    private const double SpawnSeconds = 5;

    /// <summary>
    /// Answers what stands on the map for a target, or null while it is not shown. For a troop inside something, that is it.
    /// </summary>
    public Func<ICameraFocusable, IInputProcessable?> FindTarget { get; set; } =
        static target => FindObject(target) is { IsComponentSpawned: true } shown ? shown : null;

    /// <summary>Goes there, selects it and follows it.</summary>
    public async Task MoveToTargetFieldObjectAndSelect(ICameraFocusable? target)
    {
        if (target is null)
            return;
        using var _ = LockCamera("MoveToTargetFieldObjectAndSelect");
        await CameraSettingResource.Instance.TryCameraAction(target);
        if (await Select(target) is ICameraFocusable followed)
            SetCameraTrackingTarget(followed);
    }

    /// <summary>Glides there at the distance that there is, and selects it.</summary>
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

    /// <summary>Goes there and waits for it to appear; null when it does not.</summary>
    public async Task<IInputProcessable?> MoveToAndFind(ICameraFocusable target)
    {
        using var _ = LockCamera("MoveToAndFind");
        await CameraSettingResource.Instance.TryCameraAction(target);
        return await WaitFor(target);
    }

    /// <summary>Shows a building of the city.</summary>
    public Task FocusTo(ICameraFocusable building) =>
        building.IsInvisible
            ? MoveToTarget(building.GetWorldPosition(), AutoMoveDuration)
            : CameraSettingResource.Instance.TryCameraAction(building);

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
