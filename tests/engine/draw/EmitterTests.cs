/*
 * Runs emitters with a held step and checks how many particles live, how far they fly and when
 * IsBusy ends. Make prepares an emitter, and the tests then advance the runtime in chosen steps,
 * since the length of a step decides how many particles are thrown out at once. The last test is
 * about PixelTexture instead, its byte order and its bounds.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class EmitterTests : EngineTest
{
    /// <summary>
    /// The settings are applied while the object is still detached, so that they hold before it
    /// joins the scene and may start to play.
    /// </summary>
    private static Emitter Make(Action<Emitter>? set = null, SceneObject? parent = null)
    {
        var emitter = SceneObject.Detached("Emitter").Add<Emitter>();
        set?.Invoke(emitter);
        emitter.Owner.Place(parent);
        return emitter;
    }

    /// <summary>
    /// The delay ends at 0.5, throwing at 1.5, and the last particle at 1.5 + 0.6 = 2.1. So nothing
    /// lives at 0.45, the burst of 3 and one or two more at 0.65, it is still busy at 1.95 and done
    /// at 2.25. Arrivals are 3 + 10, or one fewer.
    /// </summary>
    [Fact]
    public void It_lasts_as_long_as_stated_and_as_its_particles_without_any_art()
    {
        var arrivals = 0;
        var emitter = Make(one =>
        {
            (one.Delay, one.Duration, one.Rate, one.Burst, one.Lifespan) = (0.5f, 1, 10, 3, new Vector2(0.6f));
            (one.OfWorld, one.Target) = (true, () => new Vector3(100, 50, 0));
        });
        emitter.Arrived.Listen(() => arrivals++);
        Runtime.Run(0.45, 0.05);
        Assert.Equal((true, 0), (emitter.IsBusy, emitter.Particles.Length));
        Runtime.Run(0.2, 0.05);
        Assert.InRange(emitter.Particles.Length, 3, 5);
        Runtime.Run(1.3, 0.05);
        Assert.True(emitter.IsBusy);
        Runtime.Run(0.3, 0.05);
        Assert.False(emitter.IsBusy);
        Assert.InRange(arrivals, 12, 13);
        Assert.Equal(2.1f, emitter.LongestDuration, 3);
    }

    /// <summary>Fires that were lit together would flare up and go out together.</summary>
    [Fact]
    public void What_a_long_frame_throws_out_has_left_one_after_another()
    {
        var fire = Make(one => (one.Loop, one.Rate, one.Lifespan) = (true, 10, new Vector2(0.8f)));
        Runtime.Step();
        Runtime.Run(2, 0.5);
        var ages = fire.Particles.ToArray().Select(static one => one.Age).Order().ToList();
        Assert.True(ages.Count > 3);
        // A step of 0.5 at rate 10 throws out five at once. Their ages must still lie about 0.1
        // apart, as if each had left at its own time.
        Assert.All(ages.Zip(ages.Skip(1)), static pair => Assert.InRange(pair.Second - pair.First, 0.05f, 0.15f));
    }

    [Fact]
    public void A_loop_goes_on_until_it_is_stopped_and_children_play_along()
    {
        var emitter = Make(one => (one.Loop, one.Duration, one.PlaysAtOnce) = (true, 0.5f, false));
        var smoke = Make(one => (one.Loop, one.PlaysAtOnce, one.Most) = (true, false, 4), emitter.Owner);
        Runtime.Step();
        Assert.False(emitter.IsBusy);
        emitter.Play();
        Runtime.Run(20, 0.1);
        // 20 seconds are 40 times the Duration, so the loop has to begin again by itself. The
        // child started with its parent's Play, and Most holds it at 4.
        Assert.InRange(emitter.Particles.Length, 9, 11);
        Assert.Equal(4, smoke.Particles.Length);

        // Living particles can be steered.
        foreach (ref var particle in emitter.Particles)
            (particle.Place, particle.Way) = (Vector3.Zero, Vector3.UnitX);
        Runtime.Step(6);
        // A Way of 1 along X gives 0.1 after six steps of a sixtieth.
        Assert.Equal(0.1f, emitter.Particles[0].Place.X, 3);

        // Stop ends the supply, and the emitter stays busy until the living particles are gone.
        // Switching its object off, as below, ends it at once.
        emitter.Stop();
        Assert.True(emitter.IsBusy);
        Runtime.Run(1.1, 0.1);
        Assert.False(emitter.IsBusy);
        emitter.Play();
        Runtime.Step(60);
        emitter.Owner.Active = false;
        Assert.False(emitter.IsBusy);
    }

    [Fact]
    public void An_arrow_stays_where_it_has_come_down()
    {
        // Rest is a share of the lifespan: a quarter of 2 seconds is 0.5 of flight, which at speed
        // 10 comes to 5 units. The lower bound leaves room for a flight one step of 0.1 shorter.
        var arrow = Make(one =>
        {
            (one.Rate, one.Burst, one.Duration, one.Rest) = (0, 1, 0, 0.25f);
            (one.Lifespan, one.Speed, one.Direction) = (new Vector2(2), new Vector2(10), Vector2.Zero);
        });
        Runtime.Run(0.8, 0.1);
        Assert.InRange(arrow.Particles[0].Place.X, 3.9f, 5.1f);
        var place = arrow.Particles[0].Place;
        Runtime.Run(0.8, 0.1);
        Assert.Equal(place, arrow.Particles[0].Place);
    }

    [Fact]
    public void Written_pixels_are_read_back_from_the_lower_left()
    {
        using var colour = new PixelTexture(3, 2);
        colour[2, 0] = new Color(1, 0.5f, 0, 0.5f);
        // Bytes hold colour multiplied by alpha, so 1 and 0.5 at alpha 0.5 become 128 and 64, and
        // reading divides again. Rows are stored from the top, which puts the lower right pixel
        // last.
        Assert.Equal([128, 64, 0, 128], colour.Pixels[^4..].ToArray());
        Assert.Equal(1, colour[2, 0].R);
        // Writing outside the picture is ignored and reading there gives a clear colour; nothing
        // wraps into the next row.
        colour[3, 0] = Color.White;
        Assert.Equal(0, colour[3, 0].A + colour[-1, 0].A + colour[0, 1].A);
        using var cover = new PixelTexture(400, 400, TextureFormat.Cover);
        cover[0, 399] = Color.White;
        Assert.Equal(255, cover.Pixels[0]);
    }
}
