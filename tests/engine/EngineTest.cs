/*
 * Starts a runtime for each test with a held clock and a host of its own, so time passes only when
 * the test steps it. Tests set size or focus on the host, and the next step polls them. Witness
 * components write their hooks into Events, which Happened reads and empties. Tests of this
 * assembly don't run in parallel.
 */
using System.Numerics;
using Engine;
using Xunit;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Tests.Engine;

/// <summary>A run of the engine without a window, on a clock that the test moves.</summary>
public abstract class EngineTest : IDisposable
{
    private readonly TestHost _host = new();

    protected readonly Runtime Runtime;

    /// <summary>
    /// Field initializers run before this body, so the host already has its size and focus when the
    /// runtime starts.
    /// </summary>
    protected EngineTest() => Runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, Host = _host });

    /// <summary>Gives the screen another size, with the next frame.</summary>
    protected void Resize(float width, float height)
    {
        _host.Size = new Vector2(width, height);
        Runtime.Step();
    }

    protected void LoseFocus()
    {
        // Takes effect in the step that follows, when the host is polled.
        _host.HasFocus = false;
        Runtime.Step();
    }

    private sealed class TestHost : Host
    {
        public Vector2 Size = new(1280, 720);

        public bool HasFocus = true;

        public override void Poll(Runtime runtime)
        {
            SetSize(runtime, Size);
            SetFocus(runtime, HasFocus);
        }
    }

    protected readonly List<string> Events = [];

    /// <summary>
    /// Clears the list, so each call tells what has happened since the last one.
    /// </summary>
    protected string Happened()
    {
        var text = string.Join(" ", Events);
        Events.Clear();
        return text;
    }

    public virtual void Dispose() => Runtime.Dispose();
}

/// <summary>Writes down which of its hooks ran.</summary>
public class Witness(List<string> events, string name) : Component
{
    public Action<string>? During;

    protected override void OnCreated() => Note("created");

    protected override void OnActivated() => Note("on");

    protected override void OnDeactivated() => Note("off");

    protected override void OnFirstFrame() => Note("first");

    protected override void OnFrame() => Note("frame");

    protected override void OnLateFrame() => Note("late");

    protected override void OnDestroyed() => Note("dead");

    private void Note(string what)
    {
        // Noted before During runs, so a hook that throws or changes the scene is still on record.
        events.Add(name + ":" + what);
        During?.Invoke(what);
    }
}
