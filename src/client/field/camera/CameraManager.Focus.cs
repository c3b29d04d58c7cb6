using Engine;

namespace Verdanth;

/// Goes to things and selects them.
public sealed partial class CameraManager
{
    // Real seconds that an object may take to appear after the camera has come to it.
    private const double SpawnSeconds = 5;

    /// Answers what stands on the map for a target, or null while it is not shown. For a troop inside something, that is it.
    public Func<ICameraFocusable, IInputProcessable?> FindTarget { get; set; } = static target =>
        FieldObjectContextManager.Instance.GetFieldObject(target is FieldObjectTroop { IsStay: true } troop ? troop.StayingInfo.StayAt : target.GetObjectId()) is { IsComponentSpawned: true } shown ? shown : null;

    /// Goes there, selects it and follows it.
    public async Task MoveToTargetFieldObjectAndSelect(ICameraFocusable? target)
    {
        if (target is null) return;
        using var _ = LockCamera("MoveToTargetFieldObjectAndSelect");
        await (CameraSettingResource.Instance?.TryCameraAction(target) ?? Task.CompletedTask);
        if (await Select(target) is ICameraFocusable followed) SetCameraTrackingTarget(followed);
    }

    /// Glides there at the distance that there is, and selects it.
    public async Task MoveToTargetAndSelectWithBoundary(ICameraFocusable? target)
    {
        if (target is null) return;
        using var _ = LockCamera("MoveToTargetAndSelectWithBoundary");
        var place = HoldWithin(target.GetWorldPosition(), DistanceFromViewPoint);
        if (!Geometry.Same(ViewPointOnField, place)) await MoveToTarget(place, AutoMoveDuration);
        await Select(target);
    }

    /// Shows a building of the city.
    public Task FocusTo(ICameraFocusable building) =>
        building.IsInvisible ? MoveToTarget(building.GetWorldPosition(), AutoMoveDuration) : CameraSettingResource.Instance?.TryCameraAction(building) ?? Task.CompletedTask;

    private async Task<IInputProcessable?> Select(ICameraFocusable target)
    {
        IInputProcessable? found = null;
        var end = TimeUtil.UnscaledTime + SpawnSeconds;
        await Wait.Until(() => (found = FindTarget(target)) is not null || TimeUtil.UnscaledTime > end, GameStarter.CancellationTokenOnGameExit);
        if (found is not null) FieldObjectTouchManager.Instance?.SelectFieldObject(found);
        return found;
    }
}
