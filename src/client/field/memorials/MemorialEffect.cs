using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The lasting effect of a memorial's state, and what plays once between two states. It is seen as long as the memorial's model is.</summary>
public sealed class MemorialEffect : Component
{
    private Map<EMemorialState, AssetRef<Template>> _memorialEffectList = [];
    private List<Transition> _memorialTransitionEffectList = [];
    private EffectManager.EffectItem? _lasting,
        _transition;
    private EMemorialState _currentState;
    private float _radius;

    /// <summary>Plays once when the state changes from the one to the other.</summary>
    [Inline]
    public sealed class Transition
    {
        public EMemorialState PrevState,
            NextState;

        [Required]
        public AssetRef<Template> Effect;
    }

    /// <summary>The memorial has come into view.</summary>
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
        // It plays on top of the new state's effect.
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
