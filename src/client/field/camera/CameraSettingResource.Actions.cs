using System.Numerics;

namespace Verdanth;

/// <summary>
/// The moves that bring the camera to each kind of target. `CameraSettingResource.Instance.TryCameraAction(target)` runs them.
/// </summary>
public sealed partial class CameraSettingResource
{
    // Seconds of a zoom whose `ZoomSeconds` is 0.
    private const float ZoomSecondsDefault = 0.2f;

    /// <summary>
    /// For each kind of target, the keys in `CameraActionDefines` of the moves that bring the camera there, in their order.
    /// </summary>
    public Map<CameraActionTargetType, List<string>> CameraActions { get; private set; } = [];

    public Map<string, CameraAction> CameraActionDefines { get; private set; } = [];

    /// <summary>Brings the camera to an object.</summary>
    public Task TryCameraAction(ICameraFocusable? target) =>
        TryCameraAction(CameraFocusableToCameraActionTargetType(target), new ActionRun(target, null, null, null));

    /// <summary>
    /// Brings the camera to a kind of target, by the moves that `CameraActions` lists for this kind. `param` gives a position or a distance
    /// from the ground; it is used only for the kinds that `TakesParam` names.
    /// </summary>
    public Task TryCameraAction(CameraActionTargetType actionType, CameraActionAdditionalParam? param = null) =>
        TryCameraAction(
            actionType,
            param is not null && TakesParam(actionType) ? new ActionRun(null, param.Coord, param.Distance, param.Duration) : default
        );

    /// <summary>
    /// Runs the camera's moves for a kind of object. No object is given whose position the camera could go to, so only zooms and glides to
    /// a fixed position are run.
    /// </summary>
    public Task TryCameraAction(EFieldObjectType type) => TryCameraAction(ObjectTypeToCameraActionTargetType(type), default(ActionRun));

    private async Task TryCameraAction(CameraActionTargetType actionType, ActionRun run)
    {
        var camera = CameraManager.Instance;
        using var _ = camera.LockCamera($"CameraAction {actionType}");
        var start = new CameraView(camera.ViewPointOnField, camera.DistanceFromViewPoint);
        var (view, seconds) = (start, 0f);
        foreach (var key in CameraActions.Get(actionType) ?? [])
            if (CameraActionDefines.Get(key) is { } action)
                seconds += action.Apply(camera, run, ref view);
        // All moves become one flight, so that the camera does not stop between them.
        if (view != start)
            await camera.FlyTo(view, run.Duration ?? seconds, run.Target);
    }

    private static bool TakesParam(CameraActionTargetType type) =>
        type
            is CameraActionTargetType.Pass
                or CameraActionTargetType.Field
                or CameraActionTargetType.FieldSelect
                or CameraActionTargetType.Fog
                or CameraActionTargetType.RandomTeleport
                or CameraActionTargetType.PositionInMail
                or CameraActionTargetType.ForceZoomByDistance
                or CameraActionTargetType.FogClearInMail
                or CameraActionTargetType.FogClearEndInMail
                or CameraActionTargetType.CoordinateSearch
                or CameraActionTargetType.WorldChangeEnd;

    // Returns how many seconds the camera takes at least to glide over this distance, in map units.
    private float MoveSpeed(float distance)
    {
        MoveSpeedByDistance? nearest = null;
        foreach (var entry in MoveSpeedByDistanceList)
            if (entry.InBoundDistance > distance && !(nearest?.InBoundDistance <= entry.InBoundDistance))
                nearest = entry;
        return nearest?.MoveDuration ?? MoveDurationDefault;
    }

    /// <summary>
    /// What the caller has given for the camera's moves: target, position, distance from the ground and seconds; null where the settings
    /// decide.
    /// </summary>
    internal readonly record struct ActionRun(ICameraFocusable? Target, Vector2? Coord, float? Distance, float? Duration)
    {
        public Vector2? Place => Target?.GetViewPoint() ?? Coord;
    }

    /// <summary>
    /// A position on the map or a distance from the ground for the camera, and the seconds that the flight takes at least; null lets the
    /// settings decide.
    /// </summary>
    public sealed record CameraActionAdditionalParam(Vector2? Coord, float? Distance, float? Duration = null)
    {
        public static CameraActionAdditionalParam Create(Vector3 worldCoord) => Create(MathUtil.SwizzleXY(worldCoord));

        public static CameraActionAdditionalParam Create(Vector2 worldCoord) => new(worldCoord, null);

        public static CameraActionAdditionalParam Create(float cameraDistance) => new(null, cameraDistance);
    }

    public enum HeightChangeCompare
    {
        GreaterThen,
        LessThen,
    }

    public enum PredefinedCameraTarget
    {
        Village,
        FieldCenter,
    }

    public enum ZoomType
    {
        None,
        ZoomIn,
        ZoomOut,
    }

    /// <summary>One move of the camera: a zoom, or a glide over the ground.</summary>
    [Inline]
    public sealed class CameraAction
    {
        /// <summary>Whether the move is a zoom to `ZoomHeight`; otherwise it is a glide to the target.</summary>
        public bool ZoomAction;

        /// <summary>
        /// Whether the move only runs if the camera's zoom level is above (farther out than) or below `TriggerLOD`, as `Comparer` says.
        /// Otherwise it runs whenever the camera's distance is not `ZoomHeight`.
        /// </summary>
        public bool UseCondition;
        public HeightChangeCompare Comparer;
        public ELevelOfDetail TriggerLOD;

        public float ZoomHeight;
        public float ZoomSeconds;

        /// <summary>
        /// Added to `ZoomHeight` for each age of the player's city after the first, since its ground grows with each age.
        /// </summary>
        public float ZoomPerAge;

        private float Height => ZoomPerAge == 0 ? ZoomHeight : ZoomHeight + ZoomPerAge * (int)MyCharacterContextManager.Instance.Age;

        /// <summary>
        /// Whether the glide leads to the fixed `Target` below, not to the object or position that `TryCameraAction` was given.
        /// </summary>
        public bool UsePredefined;
        public PredefinedCameraTarget Target;

        private ZoomType IsTriggerable(CameraManager camera, in ActionRun run, float distance)
        {
            if (UseCondition)
            {
                var level = camera.GetLODByDistance(distance);
                if (Comparer == HeightChangeCompare.GreaterThen)
                    return level > TriggerLOD ? ZoomType.ZoomIn : ZoomType.None;
                return level < TriggerLOD ? ZoomType.ZoomOut : ZoomType.None;
            }
            var change = distance - (run.Distance ?? Height);
            if (change < 0)
                return ZoomType.ZoomOut;
            return change > 0 ? ZoomType.ZoomIn : ZoomType.None;
        }

        /// <summary>Changes `view` to the one after this move, and returns the seconds that the move takes.</summary>
        internal float Apply(CameraManager camera, in ActionRun run, ref CameraView view)
        {
            if (IsTriggerable(camera, run, view.Distance) == ZoomType.None)
                return 0;
            if (ZoomAction)
            {
                view = view with { Distance = run.Distance ?? Height };
                return ZoomSeconds == 0 ? ZoomSecondsDefault : ZoomSeconds;
            }
            var predefined = Target == PredefinedCameraTarget.FieldCenter ? camera.WorldBounds.Centre : camera.MyCityPosition;
            var target = UsePredefined ? predefined : run.Place;
            if (target is not { } place)
                return 0;
            var distance = Vector2.Distance(view.Place, place);
            if (distance < Geometry.NoLength)
                return 0;
            view = view with { Place = place };
            return Instance.MoveSpeed(distance);
        }
    }
}
