/*
 * Checks clips and tweens that are declared in templates, from the text of the template to the
 * members they move. The constructor writes the two templates, makes a Hand and notes each start
 * and end of a clip in _events. The tests then play by name, step the runtime and compare members
 * with the keys. Sixty steps are one second, so frame counts follow from the key times.
 */
using Engine;
using Tests.Engine.Content;
using Xunit;

namespace Tests.Engine;

public class ClipTests : ContentTest
{
    private readonly SceneObject _made;
    private readonly ClipPlayer _clips;
    private readonly AlphaGroup _veil;
    private readonly List<string> _events = [];

    public ClipTests()
    {
        // Open lasts 0.5 seconds, its longest track. Wave lasts 0.2 and loops. The tween waits 0.1
        // and then takes two turns of 0.2, there and back, so it ends after 0.5.
        Template(
            "Hand",
            """
            <AlphaGroup>
              <With>
                <ClipPlayer _loops="Wave">
                  <Value of="_clips">
                    <Item key="Open"><Track Member="Alpha" Keys="0 0, 0.5 1" /><Track Of="arm" Member="scale" Keys="0 0.5, 0.25 1" /><Track Of="ring" Member="active" Keys="0 false, 0.25 true" /></Item>
                    <Item key="Wave"><Track Of="arm" Member="angle" Keys="0 0, 0.1 90, 0.2 0" /></Item>
                  </Value>
                </ClipPlayer>
                <TweenPlayer Delay="0.1" Turns="2" Returns="true"><Value of="_tracks"><Track Of="arm" Member="at" Keys="0 0 0, 0.2 10 0" /></Value></TweenPlayer>
              </With>
              <Object id="arm" /><Object id="ring" />
            </AlphaGroup>
            """
        );
        Template(
            "Glow",
            """
            <AlphaGroup>
              <With>
                <TweenPlayer Turns="0" Returns="true"><Value of="_tracks"><Track Member="Alpha" Keys="0 0, 0.2 1" /><Track Member="angle" Keys="0 0, 0.2 90" /></Value></TweenPlayer>
              </With>
            </AlphaGroup>
            """
        );
        _made = Make("Hand");
        (_clips, _veil) = (_made.Find<ClipPlayer>()!, _made.Find<AlphaGroup>()!);
        _clips.Started.Listen(name => _events.Add("+" + name));
        _clips.Ended.Listen(name => _events.Add("-" + name));
    }

    [Fact]
    public void A_clip_moves_members_through_their_keys()
    {
        // Play writes the first keys at once, before any step. After 15 steps, or 0.25 seconds,
        // Alpha is half way to its key at 0.5; 32 steps in all are just past the end.
        var wait = _clips.Play("Open");
        Assert.Equal((0, false), (_veil.Alpha, _made.Child("ring")!.Active));
        Runtime.Step(15);
        Assert.InRange(_veil.Alpha, 0.45f, 0.55f);
        Assert.False(wait.IsCompleted);
        Runtime.Step(17);
        Assert.Equal((1, 1, true), (_veil.Alpha, _made.Child("arm")!.LocalScale.X, _made.Child("ring")!.Active));
        Assert.True(wait.IsCompleted);
        Assert.Equal(["+Open", "-Open"], _events);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Every_wait_ends_whatever_happens_to_the_clip()
    {
        // A name without a clip gives a wait that is already over, so a caller that awaits it is
        // not held up.
        Assert.True(_clips.Play("Nothing").IsCompleted);
        var first = _clips.Play("Open");
        // Starting another clip ends the wait for the first. The wait for a looping clip ends
        // after its first round of 0.2 seconds, here within 15 steps, while the clip plays on.
        var second = _clips.Play("Wave");
        Runtime.Step();
        Assert.True(first.IsCompleted);
        Runtime.Step(14);
        Assert.True(second.IsCompleted);
        Assert.Equal("Wave", _clips.Playing);
        var third = _clips.Play("Open");
        _made.DestroyNow();
        Runtime.Step();
        Assert.True(third.IsCompleted);
    }

    [Fact]
    public void A_tween_of_a_template_waits_turns_back_and_can_be_rewound()
    {
        var tween = _made.Find<TweenPlayer>()!;
        var arm = _made.Child("arm")!;
        var wait = tween.Play();
        // Five steps are 0.08 seconds, still within the delay. Eighteen are 0.3, the end of the
        // way out, and 31 are just past 0.5, with the arm back at 0.
        Runtime.Step(5);
        Assert.Equal(0, arm.LocalPosition.X);
        Runtime.Step(13);
        Assert.InRange(arm.LocalPosition.X, 9, 10);
        Runtime.Step(13);
        Assert.Equal((0, true), (arm.LocalPosition.X, wait.IsCompleted));
        wait = tween.Play();
        // Stopped about half way out: Rewind has to put the arm back, end the wait and stop the
        // tween.
        Runtime.Step(12);
        tween.Rewind();
        Runtime.Step();
        Assert.Equal((0, true, false), (arm.LocalPosition.X, wait.IsCompleted, tween.IsPlaying));
    }

    [Fact]
    public void What_goes_on_moving_makes_no_garbage()
    {
        // The Hand goes first, so that only the Glow is at work while memory is measured.
        _made.DestroyNow();
        var glow = Make("Glow").Find<AlphaGroup>()!;
        _ = glow.Owner.Find<TweenPlayer>()!.Play();
        Runtime.Step(30);
        var alpha = glow.Alpha;
        // The look for changed content makes some, a few times a second.
        var least = long.MaxValue;
        // The least of five frames counts, so a frame in which something else allocates does not
        // fail the test, while a tween that allocates in each frame does.
        for (var frame = 0; frame < 5; frame++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Runtime.Step();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
        // Proves that the tween was still moving while it was measured, else zero bytes would mean
        // nothing.
        Assert.NotEqual(alpha, glow.Alpha);
    }
}
