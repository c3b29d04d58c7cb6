using Engine;

namespace Verdanth;

/// <summary>Runs the effects of a conquered building's state: all of them without end, or some of them by chance at a steady pace.</summary>
public sealed class CrackEffector : Component
{
    public enum EffectType
    {
        Loop,
        Wait,

        /// <summary>As `Wait`, with effects that fly along paths.</summary>
        Move,
    }

    private EffectType _crackEffectType;

    [Below]
    private List<CrackEffect> _effectList = [];

    /// <summary>Seconds between two draws, and the chance of each effect at a draw.</summary>
    private float _lifeTime = 1,
        _randomRatio = 1;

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
