/*
 * Plays particle effects through EffectManager and steps the runtime by hand to check when they
 * end: by time, with the object that carries them, or at once when their id is unknown.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public sealed class EffectTests : ViewTest
{
    // Plays an effect whose sparks live for up to 1.3 seconds.
    private static EffectManager.EffectItem Play(float duration, bool durationOnly = false, SceneObject? parent = null) =>
        EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                RefPath = "Sparkle",
                Duration = duration,
                CheckDurationOnly = durationOnly,
                AttachedTransform = parent,
            }
        );

    /// <summary>
    /// The second row is alive at 2.8 seconds of 3 and over at 3.8. The third counts the duration
    /// only: alive at 0.2 seconds, over at 0.35, although sparks could live longer.
    /// </summary>
    [Theory]
    [InlineData(0, false, 0.5)]
    [InlineData(3, false, 2.8)]
    [InlineData(0.3, true, 0.2)]
    public void An_effect_lasts_its_duration_and_then_as_long_as_its_particles(float duration, bool durationOnly, double stillThere)
    {
        var effect = Play(duration, durationOnly);
        // Time is measured from here, so that loading does not eat into the duration.
        Assert.True(Runtime.RunUntil(() => effect.Initiated, 5));
        Runtime.Run(stillThere, 0.02);
        Assert.False(effect.IsOver);
        Runtime.Run(durationOnly ? 0.15 : 1, 0.02);
        Assert.True(effect.IsOver);
    }

    [Fact]
    public void An_endless_effect_ends_with_the_object_that_carries_it()
    {
        var carrier = new SceneObject("carrier");
        var effect = Play(EffectManager.InfiniteLifeTime, parent: carrier);
        Assert.True(Runtime.RunUntil(() => effect.Initiated, 5));
        carrier.DestroyNow();
        Runtime.Step(2);
        Assert.True(effect.IsOver);
    }

    [Fact]
    public void An_effect_without_a_row_ends_at_once_and_says_so()
    {
        var effects = EffectManager.Instance;
        var effect = EffectManager.EffectItem.Create(new EffectManager.EffectItemCreateParam { EffectId = "unknown" }, effects.Owner);
        var stops = 0;
        effect.OnPostStop.Listen(_ => stops++);
        effects.PlayParticle(effect).Forget();
        // Stopping an effect that has no row must not report a second stop, so the count stays at
        // 1.
        effect.Stop();
        Assert.Equal(1, stops);
    }
}
