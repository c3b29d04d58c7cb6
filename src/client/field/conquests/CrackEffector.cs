using Engine;

namespace Verdanth;

/// <summary>
/// Plays the effects that belong to the state of a crack, pass or sanctuary: either all of them in a loop, or each at random from time to
/// time.
/// </summary>
public sealed class CrackEffector : Component
{
    public enum EffectType
    {
        Loop,
        Wait,

        /// <summary>Like `Wait`, for effects that fly along a path.</summary>
        Move,
    }

    private EffectType _crackEffectType;

    [Below]
    private List<CrackEffect> _effectList = [];

    /// <summary>Seconds between two attempts to play the effects.</summary>
    private float _lifeTime = 1;

    /// <summary>The chance, from 0 to 1, that an effect plays at an attempt.</summary>
    private float _randomRatio = 1;

    protected override void OnActivated()
    {
        if (_crackEffectType != EffectType.Loop)
            Shown.Run(PlayByChance);
    }

    private async Task PlayByChance(CancellationToken token)
    {
        await Wait.NextFrame(token);
        while (true)
        {
            foreach (var effect in _effectList)
                if (Chance.Unit() < _randomRatio)
                    effect.PlayEffect();
            await Wait.Seconds(_lifeTime, token);
        }
    }
}
