using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Plays the effects of city and map, and puts them away when they are over:
/// `EffectManager.Instance.PlayParticle(new() { EffectId = "building_dust", Duration = 1, StartPosition = () => place })`.
/// </summary>
public sealed partial class EffectManager : ComponentSingleton<EffectManager>
{
    /// <summary>The duration of an effect that lasts until somebody stops it.</summary>
    public const float InfiniteLifeTime = 2592000;

    private readonly List<EffectItem> _currentActivated = [];

    /// <summary>How the positions of an effect are meant.</summary>
    public enum EParticleSpaceType
    {
        WorldSpace,

        /// <summary>Canvas units from the lower left; the effect flies from its start to its end.</summary>
        ScreenSpace,
        LocalSpace,
    }

    /// <summary>Which effect plays, where, and for how long.</summary>
    public sealed class EffectItemCreateParam
    {
        /// <summary>A row of `Effects`; without one, `RefPath` names the template.</summary>
        public string? EffectId;
        public string? RefPath;
        public EParticleSpaceType SpaceType;
        public bool Looping;

        /// <summary>Seconds that the effect lasts at least; after them it lasts as long as it has particles.</summary>
        public float Duration;

        /// <summary>Unless 0, each emitter throws one more than this in a second.</summary>
        public int ParticleCount;

        /// <summary>The effect hangs below this object, and ends when the object dies or goes back to its pool.</summary>
        public SceneObject? AttachedTransform;

        /// <summary>Zero leaves the template's own scale.</summary>
        public Vector3 InitialLocalScale;

        /// <summary>Asked in each frame, so that the effect can follow something.</summary>
        public Func<Vector3>? StartPosition;
        public Func<Vector3>? EndPosition;
        public Quaternion Rotation;

        /// <summary>The effect ends with its duration, whatever its particles do.</summary>
        public bool CheckDurationOnly;
    }

    /// <summary>The answer is there at once; the effect shows as soon as its template is loaded.</summary>
    public EffectItem PlayParticle(EffectItemCreateParam param)
    {
        var item = EffectItem.Create(param, Owner);
        PlayParticle(item).Forget();
        return item;
    }

    /// <summary>Plays an effect once at a place of the map.</summary>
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

    /// <summary>Starts an item that was made by `EffectItem.Create`. One that cannot be shown is stopped at once.</summary>
    public async Task PlayParticle(EffectItem item)
    {
        if (await item.Begin())
            _currentActivated.Add(item);
    }

    /// <summary>Effects of fights are left out far away, at the lowest quality, and while troops are drawn simply.</summary>
    public bool CheckPlayableSkillEffect()
    {
        if (Options.GraphicQuality == (int)Options.EOptionLevelType.Lower || Options.Simplification)
            return false;
        return !CameraManager.IsCreated
            || LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, CameraManager.Instance.CurrentLod);
    }

    protected override void OnFrame()
    {
        // From the end: whoever hears of a stop may start another effect, which waits for the next frame.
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

    // After everything has moved that an effect may follow.
    protected override void OnLateFrame()
    {
        foreach (var item in _currentActivated)
            item.Reposition();
    }
}
