using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The chains of moves by which the camera goes to things: `CameraSettingResource.Instance.TryCameraAction(target)`.</summary>
public sealed partial class CameraSettingResource
{
    /// <summary>Seconds of a zoom that does not say.</summary>
    private const float ZoomSecondsDefault = 0.2f;

    /// <summary>The names of the actions for each target, in running order.</summary>
    public Map<CameraActionTargetType, List<string>> CameraActions { get; private set; } = [];

    public Map<string, CameraAction> CameraActionDefines { get; private set; } = [];

    /// <summary>Goes to an object.</summary>
    public Task TryCameraAction(ICameraFocusable? target) =>
        TryCameraAction(CameraFocusableToCameraActionTargetType(target), new ActionRun(target, null, null, null));

    /// <summary>Goes where the chain itself says, or to the place or distance given, if this type takes one.</summary>
    public Task TryCameraAction(CameraActionTargetType actionType, CameraActionAdditionalParam? param = null) =>
        TryCameraAction(
            actionType,
            param is not null && TakesParam(actionType) ? new ActionRun(null, param.Coord, param.Distance, param.Duration) : default
        );

    /// <summary>As far as the chain for that kind of object goes without a place.</summary>
    public Task TryCameraAction(EFieldObjectType type) => TryCameraAction(ObjectTypeToCameraActionTargetType(type), default(ActionRun));

    private async Task TryCameraAction(CameraActionTargetType actionType, ActionRun run)
    {
        var camera = CameraManager.Instance;
        using var _ = camera.LockCamera($"CameraAction {actionType}");
        var start = new CameraView(camera.ViewPointOnField, camera.DistanceFromViewPoint);
        var (view, seconds) = (start, 0f);
        foreach (var key in CameraActions.Get(actionType) ?? [])
            if (CameraActionDefines.Get(key) is { } action)
                seconds += action.Lead(camera, run, ref view);
        // All moves of the chain are one flight: the camera does not stop between them.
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

    /// <summary>Seconds of a glide by its length.</summary>
    private float MoveSpeed(float distance)
    {
        MoveSpeedByDistance? nearest = null;
        foreach (var entry in MoveSpeedByDistanceList)
            if (entry.InBoundDistance > distance && !(nearest?.InBoundDistance <= entry.InBoundDistance))
                nearest = entry;
        return nearest?.MoveDuration ?? MoveDurationDefault;
    }

    /// <summary>What one run of a chain is about.</summary>
    internal readonly record struct ActionRun(ICameraFocusable? Target, Vector2? Coord, float? Distance, float? Duration)
    {
        public Vector2? Place => Target?.GetViewPoint() ?? Coord;
    }

    /// <summary>A place on the map or a distance from it, and how long the way there takes if the settings shall not decide.</summary>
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

    /// <summary>One zoom or one glide.</summary>
    [Inline]
    public sealed class CameraAction
    {
        /// <summary>A zoom to `ZoomHeight`; otherwise a glide to the target.</summary>
        public bool ZoomAction;

        /// <summary>
        /// Runs only when the level is greater (farther out) or less than `TriggerLOD`; otherwise whenever the distance is not
        /// `ZoomHeight`.
        /// </summary>
        public bool UseCondition;
        public HeightChangeCompare Comparer;
        public ELevelOfDetail TriggerLOD;

        public float ZoomHeight;
        public float ZoomSeconds;

        /// <summary>Added to `ZoomHeight` for each age that the player's city has left behind, since its ground has grown.</summary>
        public float ZoomPerAge;

        private float Height => ZoomPerAge == 0 ? ZoomHeight : ZoomHeight + ZoomPerAge * (int)MyCharacterContextManager.Instance.Age;

        /// <summary>Glides to `Target`, whatever the chain is about.</summary>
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

        /// <summary>Changes the view as the move does, and answers how many seconds it takes.</summary>
        internal float Lead(CameraManager camera, in ActionRun run, ref CameraView view)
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
