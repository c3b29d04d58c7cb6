namespace Verdanth;

/// <summary>
/// Plays the particle effects of a building that alliances fight for: a crack in the ground, a pass or the sanctuary. Either all effects
/// play in a loop, or each plays at random from time to time.
/// </summary>
public sealed class CrackEffector : Component
{
    public enum EffectType
    {
        Loop,
        Wait,

        /// <summary>Plays the effects at random from time to time. The effects fly along a path.</summary>
        Move,
    }

    private EffectType _crackEffectType;

    [Below]
    private List<CrackEffect> _effectList = [];

    // Seconds after which some of the effects are again chosen at random and started.
    private float _lifeTime = 1;

    // The chance, from 0 to 1, that an effect is started each time `_lifeTime` has passed.
    private float _randomRatio = 1;

    protected override void OnActivated()
    {
        if (_crackEffectType != EffectType.Loop)
            Shown.Run(PlayByChance);
    }

    private async Task PlayByChance(CancellationToken token)
    {
        await Wait.NextFrame(token);
        foreach (var effect in _effectList)
            effect.EndLoop();
        while (true)
        {
            foreach (var effect in _effectList)
                if (Chance.Unit() < _randomRatio)
                    effect.PlayEffect();
            await Wait.Seconds(_lifeTime, token);
        }
    }
}
