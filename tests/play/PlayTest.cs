using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;
using Verdanth;
using Xunit;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Tests.Play;

/// <summary>
/// The real client in a real window, on a clock that the test moves. Things are found by their objects' names, and what the player does
/// takes the road of real fingers and keys. Pictures go to `artifacts/pictures`.
/// </summary>
public abstract class PlayTest : IDisposable
{
    private const double DragSeconds = 0.25;

    private readonly string _name;
    private bool _waits;

    /// <summary>Opens the window with the given scene, or with the game's first one.</summary>
    protected PlayTest(string? scene = null, int width = 1280, int height = 720, Func<RuntimeOptions, Runtime>? start = null)
    {
        _name = GetType().Name;
        var options = new RuntimeOptions
        {
            Host = new WindowHost("Test", width, height) { FramesPerPicture = Tour.IsOn ? 600 : 60 },
            HeldClock = true,
            ContentFolder = Game.ContentFolder,
            DataFolder = Directory.CreateTempSubdirectory("play").FullName,
        };
        Runtime = start is null ? Game.Start(options, scene) : start(options);
    }

    protected Runtime Runtime { get; }

    protected static string PictureFolder { get; } =
        Tour.IsOn ? Tour.FirstFolder : Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../pictures"));

    /// <summary>
    /// The first active object of that name or path ("Popup/close"), the newest scenes and youngest siblings first, as they lie on top.
    /// </summary>
    protected SceneObject Find(string name) => Seen(name) ?? throw Failure($"There is no {name} to be seen");

    protected SceneObject? Seen(string name)
    {
        var path = name.Split('/');
        foreach (var scene in Runtime.Scenes.All.Append(Runtime.Scenes.Persistent).Reverse())
            for (var i = scene.Roots.Count - 1; i >= 0; i--)
                if (Below(scene.Roots[i]) is { } found)
                    return found;
        return null;

        SceneObject? Below(SceneObject one)
        {
            if (!one.ActiveInTree)
                return null;
            for (var i = one.Children.Count - 1; i >= 0; i--)
                if (Below(one.Children[i]) is { } found)
                    return found;
            if (one.Name == path[0])
                return path.Length == 1 ? one : one.ChildAt(string.Join('/', path[1..]));
            return null;
        }
    }

    /// <summary>The middle of an object on the screen, be it on a canvas or in the world.</summary>
    protected static Vector2 PlaceOf(SceneObject one) =>
        one.Rect?.OnScreen.Centre
        ?? Lens.Main?.ToScreen(one.Position)
        ?? throw new InvalidOperationException($"{one.Path} is in the world, and no lens shows it");

    /// <summary>Taps as soon as there is such an object.</summary>
    protected void Press(string name)
    {
        Until(() => Seen(name) is not null, what: $"{name} can be tapped");
        Tap(PlaceOf(Find(name)));
    }

    protected void Tap(Vector2 place)
    {
        BeforeTouch();
        Fingers.Tap(place);
        Runtime.Step(3);
    }

    protected void Type(string text)
    {
        Keys.Type(text);
        Runtime.Step(2);
    }

    protected void Press(Key key)
    {
        BeforeTouch();
        Keys.Press(key);
        Runtime.Step(2);
    }

    protected void Drag(string name, Vector2 way) => Drag(PlaceOf(Find(name)), way);

    protected void Drag(Vector2 from, Vector2 way)
    {
        Fingers.Down(from);
        var steps = (int)(DragSeconds * 60);
        for (var i = 1; i <= steps; i++)
        {
            Runtime.Step();
            Fingers.Move(from + way * i / steps);
        }
        Runtime.Step();
        Fingers.Up();
        Runtime.Step(2);
    }

    /// <summary>Turns away from the player are positive.</summary>
    protected void Wheel(Vector2 place, float turns)
    {
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = place, Amount = new Vector2(0, turns) });
        Runtime.Step(2);
    }

    /// <summary>Plays on until the condition holds. A test that waits in vain leaves a picture of what it saw.</summary>
    protected void Until(Func<bool> condition, double seconds = 20, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        if (!Runtime.RunUntil(condition, seconds))
            throw Failure($"After {seconds} s still not: {what}");
    }

    protected void Wait(double seconds) => Runtime.Run(seconds, 1 / 60d);

    /// <summary>Saves what the window shows and answers the file.</summary>
    protected string Picture(string name)
    {
        Runtime.Step();
        var file = Path.Combine(PictureFolder, name + ".png");
        Assert.True(Runtime.Host.Capture(file), $"{file} was not written");
        OnPicture(name);
        return file;
    }

    protected virtual void BeforeTouch() { }

    protected virtual void OnPicture(string name) { }

    protected Exception Failure(string what)
    {
        if (_waits)
            return new Xunit.Sdk.XunitException(what);
        _waits = true;
        return new Xunit.Sdk.XunitException($"{what}; see {Picture("failed-" + _name)}");
    }

    public virtual void Dispose()
    {
        Runtime.Dispose();
        Directory.Delete(Runtime.Options.DataFolder, recursive: true);
    }
}
