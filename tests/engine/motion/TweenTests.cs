/*
 * Checks the timing of tweens made in code, and the eases and curves that shape them. Go drives
 * _value from its present 5 in a straight line, so after a number of steps, sixty to the second,
 * the expected value can be worked out.
 */
using Engine;
using Xunit;

namespace Tests.Engine;

public class TweenTests : EngineTest
{
    private float _value = 5;

    private Tween<float> Go(float to, double seconds, Lifetime? lifetime = null) =>
        Tween.Float(lifetime, () => _value, value => _value = value, to, seconds).Ease(Ease.Linear);

    [Fact]
    public void The_start_value_is_written_at_once_and_the_end_value_exactly()
    {
        var ended = 0f;
        // One second less the delay of 0.5 is half of the way from 0 to 10, so about 5. The
        // callback must already find the exact end value written.
        Go(10, 1).From(0).Delay(0.5).OnEnd(() => ended = _value);
        Assert.Equal(0, _value);
        Runtime.Step(60);
        Assert.InRange(_value, 4.8f, 5.2f);
        Runtime.Run(1, 1);
        Assert.Equal(10, _value);
        Assert.Equal(10, ended);
    }

    [Fact]
    public void A_kill_ends_waits_without_the_end_callback()
    {
        var owner = new SceneObject("owner");
        // Ten steps of the way from 5 to 10 give about 5.83, and there the value must stay. The
        // wait ends with false, which tells a kill from a proper end.
        var tween = Go(10, 1, owner.Use).OnEnd(() => Events.Add("end"));
        var wait = tween.Ended;
        Runtime.Step(10);
        owner.DestroyNow();
        Assert.False(wait.Result);
        Runtime.Step(100);
        Assert.Equal("", Happened());
        Assert.InRange(_value, 5, 6);
    }

    [Fact]
    public void A_length_of_zero_ends_in_the_next_update()
    {
        Go(9, 0);
        Assert.Equal(5, _value);
        Runtime.Step();
        Assert.Equal(9, _value);
    }

    [Fact]
    public void Rewinding_includes_the_delay()
    {
        var tween = Go(10, 1).From(0).Delay(0.5);
        Runtime.Step(60);
        tween.Restart();
        Assert.Equal(0, _value);
        // Restart brings the delay back too: 29 steps are 0.48 seconds, still waiting, and 61 are
        // 1.02, which gives about 5.2.
        Runtime.Step(29);
        Assert.Equal(0, _value);
        Runtime.Step(32);
        Assert.InRange(_value, 4.8f, 5.4f);
    }

    [Fact]
    public void Every_ease_goes_from_start_to_end()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, ease.Apply(0), 3);
            Assert.Equal(1, ease.Apply(1), 3);
        }
    }

    [Fact]
    public void Curves_hold_their_ends()
    {
        // Before the first key and after the last the curve keeps their values; at 2 it is half
        // way, so 15. A curve without keys gives back what it is asked.
        var curve = Curve.Lines((1, 10), (3, 20));
        Assert.Equal([10, 10, 15, 20, 20], new[] { 0f, 1f, 2f, 3f, 9f }.Select(curve.At));
        Assert.Equal(0.5f, new Curve().At(0.5f));
        Assert.Equal(15, Curve.Parse("1 10, 3 20").At(2), 0.001f);
        Assert.Equal(new Color(0.5f, 1, 1), ColorRamp.Parse("0 #00ffff, 2 #ffffff").At(1));
    }
}
