/*
 * Checks that a canvas stays undrawn until the host has its pictures, or until a long wait is
 * over. The constructor sets up a window with a button, a callback for when it is seen and a tween
 * bound to that moment, then lets a second pass with the pictures missing; each test goes on from
 * there.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

/// <summary>A canvas whose pictures are on their way.</summary>
public sealed class ComingTests : IDisposable
{
    private sealed class SlowHost : Host
    {
        /// <summary>
        /// Switched by the tests to let the pictures arrive.
        /// </summary>
        public bool AreThere;

        public override bool Draws => true;

        public override void Poll(Runtime runtime) => SetSize(runtime, new Vector2(1280, 720));

        protected override bool HasPictures(DrawList list) => AreThere;
    }

    private readonly SlowHost _host = new();
    private readonly Runtime _runtime;
    private readonly Canvas _canvas;
    private int _seen;
    private float _moved;

    public ComingTests()
    {
        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, Host = _host });
        _runtime.Step();
        _canvas = new SceneObject("window").Add<Canvas>();
        var button = new SceneObject("button", _canvas.Owner).Add<Picture>();
        button.Solid = true;
        button.Rect.Fill();
        _canvas.ComeWhole(() => _seen++);
        Tween.Float(null, () => _moved, value => _moved = value, 1, 0.1).SeenOn(_canvas);
        _runtime.Run(1);
    }

    [Fact]
    public void It_is_seen_once_they_are_there_and_moves_from_then_on()
    {
        // While hidden, the window itself takes the touch, not the button on it.
        Assert.Equal((0, 0f, 0, "window"), (_seen, _moved, Drawn(), Touched()));
        _host.AreThere = true;
        _runtime.Step();
        // The tween lasts 0.1 seconds but has not moved yet: its time starts now, not in the
        // constructor.
        Assert.Equal((0f, 2, "button"), (_moved, Drawn(), Touched()));
        _runtime.Run(1);
        Assert.Equal((1, 1f), (_seen, _moved));
    }

    [Fact]
    public void It_does_not_wait_for_what_never_comes()
    {
        _runtime.Run(30);
        Assert.Equal((1, 2), (_seen, Drawn()));
    }

    [Fact]
    public void Nobody_hears_of_one_that_was_switched_off_before()
    {
        _canvas.Enabled = false;
        _host.AreThere = true;
        _runtime.Run(1);
        _canvas.Enabled = true;
        // Drawn again, but the callback is not made up for.
        Assert.Equal((0, 2), (_seen, Drawn()));
    }

    public void Dispose() => _runtime.Dispose();

    private static int Drawn()
    {
        Drawing.Current.Collect();
        // Three indices make a triangle, so one picture counts as 2.
        return Drawing.Current.List.IndexCount / 3;
    }

    private static string? Touched() => Hits.First(new Vector2(600, 300))?.Object.Name;
}
