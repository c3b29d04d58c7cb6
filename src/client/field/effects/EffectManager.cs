using System.Numerics;

namespace Verdanth;

/// <summary>
/// Plays particle effects in the city and on the map, and removes them when they are over:
/// `EffectManager.Instance.PlayParticle(new() { EffectId = "building_dust", Duration = 1, StartPosition = () => place })`.
/// </summary>
public sealed partial class EffectManager : ComponentSingleton<EffectManager>
{
    /// <summary>The duration, in seconds, of an effect that plays until it is stopped.</summary>
    public const float InfiniteLifeTime = 2592000;

    private readonly List<EffectItem> _currentActivated = [];

    /// <summary>The coordinate system of an effect's positions.</summary>
    public enum EParticleSpaceType
    {
        WorldSpace,

        /// <summary>Canvas units from the lower left corner. The effect moves from its start position to its end position.</summary>
        ScreenSpace,
        LocalSpace,
    }

    /// <summary>What to play, where and for how long.</summary>
    public sealed class EffectItemCreateParam
    {
        /// <summary>
        /// The effect's row in the table `Effects`. If it is null, `RefPath` is the path from which the effect is loaded.
        /// </summary>
        public string? EffectId;
        public string? RefPath;
        public EParticleSpaceType SpaceType;
        public bool Looping;

        /// <summary>
        /// The effect lasts at least this number of seconds. If particles are left then, it ends when the last of them has gone.
        /// </summary>
        public float Duration;

        /// <summary>If this is not 0, each emitter makes `ParticleCount + 1` particles a second instead of its usual number.</summary>
        public int ParticleCount;

        /// <summary>The object to which the effect is attached. The effect ends when this object is removed.</summary>
        public SceneObject? AttachedTransform;

        /// <summary>The scale of the effect; zero keeps its usual scale.</summary>
        public Vector3 InitialLocalScale;

        /// <summary>
        /// Returns the effect's start position. It is called in every frame, so that the effect can follow a moving object.
        /// </summary>
        public Func<Vector3>? StartPosition;
        public Func<Vector3>? EndPosition;
        public Quaternion Rotation;

        /// <summary>Ends the effect after `Duration`, even if it still has particles.</summary>
        public bool CheckDurationOnly;
    }

    /// <summary>Starts an effect and returns at once. The effect is shown as soon as it is loaded.</summary>
    public EffectItem PlayParticle(EffectItemCreateParam param)
    {
        var item = EffectItem.Create(param, Owner);
        PlayParticle(item).Forget();
        return item;
    }

    /// <summary>Plays an effect once at a position on the map. `duration` is in seconds.</summary>
    public EffectItem PlayAt([RowOf("Effects")] string effectId, Vector2 place, float duration, float size = 1) =>
        PlayParticle(
            new EffectItemCreateParam
            {
                EffectId = effectId,
                Duration = duration,
                StartPosition = () => new Vector3(place, 0),
                InitialLocalScale = new Vector3(size, size, 1),
            }
        );

    /// <summary>Starts an effect that `EffectItem.Create` has made. It is stopped at once if it cannot be shown.</summary>
    public async Task PlayParticle(EffectItem item)
    {
        if (await item.Begin())
            _currentActivated.Add(item);
    }

    /// <summary>
    /// Whether effects of skills are played. They are left out when the camera is far away, at the lowest graphic quality, and while troops
    /// are drawn in a simple way.
    /// </summary>
    public bool CheckPlayableSkillEffect()
    {
        if (Options.GraphicQuality == (int)Options.EOptionLevelType.Lower || Options.Simplification)
            return false;
        return !CameraManager.IsCreated
            || LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, CameraManager.Instance.CurrentLod);
    }

    protected override void OnFrame()
    {
        // A listener may start another effect when one stops, which makes the list longer. The loop runs backwards, so that it doesn't
        // reach the new effect in this frame.
        for (var i = _currentActivated.Count - 1; i >= 0; i--)
        {
            var item = _currentActivated[i];
            item.Tick(TimeUtil.DeltaTime);
            if (item.IsActivated())
                continue;
            _currentActivated.RemoveAt(i);
            item.Stop();
        }
    }

    // Effects are moved late in the frame, because the objects that they follow have moved by then.
    protected override void OnLateFrame()
    {
        foreach (var item in _currentActivated)
            item.Reposition();
    }
}
