using System.Diagnostics;
using System.Numerics;
using Engine;
using Tests.Benchmarks;
using Verdanth.Luck;

namespace Verdanth.Benchmarks;

/// <summary>
/// `touch [button]`: how many pictures a player sees from the moment when a finger touches a button of the main screen to the one that
/// shows it pressed, and from when it leaves to the one that shows what the button opens; first for each button, then once more. A whole
/// screen counts from when it first shines through the last picture, and a window from when its pictures are there; the frames before that
/// show nothing new, and count by their time alone.
/// </summary>
internal static class TouchCosts
{
    // Pixels that a button has moved before anybody sees it.
    private const int LeastStep = 4;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    private static Func<bool>? _isAnswered;
    private static int _frames;
    private static TimeSpan _answeredAfter;
    private static long _touched;

    /// <param name="button">Null for all of them.</param>
    public static int Run(string? button) => PlayersGame.Play("Touch", runtime => Measure(runtime, button));

    private static void Look()
    {
        if (_isAnswered is not { } isAnswered)
            return;
        _answeredAfter = Stopwatch.GetElapsedTime(_touched);
        if (!Screen.KeepsPicture && !Sight.Shown<Canvas>().Exists(IsComing))
            _frames++;
        if ((Screen.KeepsPicture || !isAnswered()) && _answeredAfter < Patience)
            return;
        _isAnswered = null;
    }

    private static async Task Measure(Runtime runtime, string? only)
    {
        runtime.At(FrameStep.Draw, Look);
        await Wait.Until(static () => Sight.IsOnMainScreen);
        await Wait.RealSeconds(10);
        Console.WriteLine("| button | pressed: first, later | opened: first, later |");
        foreach (
            var name in Sight.MainButtons.Select(static one => one.Name).Distinct().Where(name => only is null || name == only).ToList()
        )
        {
            var (first, later) = (await Touch(name), await Touch(name));
            Console.WriteLine($"| {name} | {first.Pressed}, {later.Pressed} | {first.Opened}, {later.Opened} |");
        }
        runtime.Quit();
    }

    private static async Task<(string Pressed, string Opened)> Touch(string name)
    {
        await TourCosts.GoHome();
        // Its buttons would be no answer the second time.
        ConstructionManager.Instance.Tiler?.UnselectBuilding();
        if (Sight.MainButtons.FirstOrDefault(one => one.Name == name) is not { } button || !Sight.IsReachable<ITakesClick>(button))
            return ("hidden", "hidden");
        var place = button.Rect!.OnScreen.Centre;
        var before = Looks(button);
        var pressed = await Until(() => Fingers.Down(place), () => Looks(button) != before);
        await Wait.RealSeconds(0.1);
        var shown = WhatIsOpen();
        var opened = await Until(static () => Fingers.Up(), () => WhatIsOpen() != shown);
        await Wait.RealSeconds(1);
        await TourCosts.GoHome();
        await Wait.RealSeconds(0.6);
        return (pressed, opened);
    }

    // A button that looks pressed no more is no answer yet. Others that make room are one, and so are clouds that close.
    private static int WhatIsOpen()
    {
        var hash = new HashCode();
        hash.Add(Lens.Main?.Owner.Position);
        foreach (var one in Sight.Shown<UIBase>())
            if (!IsComing(one))
                hash.Add(one.Id);
        foreach (var one in Sight.Shown<CloudCurtain>())
            hash.Add(one.Id);
        foreach (var one in Sight.MainButtons)
            hash.Add((one.Name, (int)one.Rect!.OnScreen.Centre.X / LeastStep));
        return hash.ToHashCode();
    }

    private static bool IsComing(SceneObject one) => one.Rect!.Canvas is { IsComing: true };

    private static (Vector3 Scale, Color? Color, Sprite? Sprite) Looks(SceneObject one) =>
        one.IsAlive() && one.Find<Picture>() is var picture ? (one.LocalScale, picture?.Color, picture?.Sprite) : default;

    private static async Task<string> Until(Action touch, Func<bool> isAnswered)
    {
        // The frame that is under way has read its touches already.
        (_frames, _touched) = (-1, Stopwatch.GetTimestamp());
        touch();
        _isAnswered = isAnswered;
        await Wait.Until(static () => _isAnswered is null);
        return _answeredAfter >= Patience ? "never" : $"{_frames} ({_answeredAfter.TotalMilliseconds:0} ms)";
    }
}
