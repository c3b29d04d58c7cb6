using System.Numerics;

namespace Verdanth;

/// <summary>
/// Plays the particle effects of a memorial: one that lasts as long as the memorial is in a state, and a short one when the state changes.
/// </summary>
public sealed class MemorialEffect : Component
{
    private Map<EMemorialState, AssetRef<Template>> _memorialEffectList = [];
    private List<Transition> _memorialTransitionEffectList = [];
    private EffectManager.EffectItem? _lasting,
        _transition;
    private EMemorialState _currentState;
    private float _radius;

    /// <summary>An effect that plays once when the state changes from `PrevState` to `NextState`.</summary>
    [Inline]
    public sealed class Transition
    {
        public EMemorialState PrevState,
            NextState;

        [Required]
        public AssetRef<Template> Effect;
    }

    /// <summary>Starts the effect of the memorial's current state. Called when the memorial begins to be drawn.</summary>
    public void Begin(EMemorialState state, float radius)
    {
        _transition = null;
        _currentState = state;
        _radius = radius;
        ShowLasting();
    }

    public void UpdateState(EMemorialState state)
    {
        var former = _currentState;
        if (former == state)
            return;
        _currentState = state;
        ShowLasting();
        // The short effect for the change plays at the same time as the lasting effect of the new state.
        _transition?.Stop();
        var step = _memorialTransitionEffectList.Find(one => one.PrevState == former && one.NextState == state);
        _transition = step is null ? null : Play(step.Effect, isLasting: false);
    }

    private void ShowLasting()
    {
        _lasting?.Stop();
        _lasting = _memorialEffectList.TryGetValue(_currentState, out var effect) ? Play(effect, isLasting: true) : null;
    }

    private EffectManager.EffectItem Play(AssetRef<Template> effect, bool isLasting) =>
        EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                RefPath = effect.Address,
                AttachedTransform = Owner,
                Looping = isLasting,
                Duration = isLasting ? EffectManager.InfiniteLifeTime : 0,
                InitialLocalScale = new Vector3(_radius, _radius, 1),
            }
        );
}
