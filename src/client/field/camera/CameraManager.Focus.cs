using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Goes to things and selects them.</summary>
public sealed partial class CameraManager
{
    // Real seconds that an object may take to appear after the camera has come to it.
    private const double SpawnSeconds = 5;

    // As far from the view's middle as a building of the city may be shown, in parts of the view, which is at least so near.
    private static readonly Vector2 Framing = new(0.17f, 0.12f);
    private const float FramingDistance = 94;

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

    /// <summary>Shows a building of the city, with as much of the city around it as there is room for.</summary>
    public Task FocusTo(ICameraFocusable building)
    {
        var place = Frame(building.GetWorldPosition());
        return building.IsInvisible
            ? MoveToTarget(place, AutoMoveDuration)
            : CameraSettingResource.Instance.TryCameraAction(new Framed(building, place));
    }

    /// <summary>What is shown beside the view's middle.</summary>
    private sealed record Framed(ICameraFocusable Building, Vector2 Place) : ICameraFocusable
    {
        public CameraActionTargetType GetCameraActionTargetType() => Building.GetCameraActionTargetType();

        public long GetObjectId() => Building.GetObjectId();

        public Vector2 GetWorldPosition() => Place;

        public NetworkMessage.EFieldObjectType GetObjectType() => Building.GetObjectType();
    }

    private Vector2 Frame(Vector2 building)
    {
        var width = Breadth * MathF.Min(DistanceFromViewPoint, FramingDistance);
        var room = new Vector2(width, width * Screen.Size.Y / Screen.Size.X) * Framing;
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
