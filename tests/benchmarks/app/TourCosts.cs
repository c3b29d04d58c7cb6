using System.Diagnostics;
using System.Numerics;
using Engine;
using Tests.Benchmarks;
using Verdanth.Luck;

namespace Verdanth.Benchmarks;

/// <summary>
/// `tour [seconds of rest]`: what the process holds while a player looks at everything that the grown city's buttons lead to, with all
/// tabs, and at the map; and after a rest. Beside it the main thread's work in the slowest frame of each look, which is the first at these
/// windows, with the way home from the one before; in that of the opening alone; and how many frames lacked a picture. The highest peak is
/// told in parts.
/// </summary>
internal static class TourCosts
{
    private const int MostTabs = 8;

    private static readonly string[] Shortcuts =
    [
        "OpenResearchPopup",
        "OpenAllianceResearchTreePopup",
        "OpenAllianceGiftPopup",
        "OpenAllianceTerritoryPopup",
        "GoToScene(Pub)",
        "GoToScene(AdventureScene)",
        "GotoCommanderScene(LevelUp)",
        "GotoCommanderScene(GradeUp)",
        "Package(Page_Gem)",
    ];

    private static long _peak,
        _highest;
    private static string _highestParts = "";
    private static int _frames,
        _bareFrames;
    private static (double Whole, double Drawing, double Collecting) _slowest;
    private static double _slowestOpening;
    private static bool _isOpening;
    private static TimeSpan _collected;
    private static double _frameBegan,
        _drawingBegan;

    private static WindowHost Host => (WindowHost)Runtime.Current.Host;

    public static int Run(int restSeconds) => PlayersGame.Play("Tour", runtime => Walk(runtime, restSeconds));

    private static void NotePeak()
    {
        var taken = Environment.WorkingSet;
        _peak = Math.Max(_peak, taken);
        // To find out what it is made of takes a moment.
        if (taken < _highest + (4 << 20))
            return;
        _highest = taken;
        _highestParts =
            $"{taken >> 20} in all; {ProcessMemory.Describe()}; {Host.PictureBytes >> 20} of pictures: {ProcessMemory.DescribeAtlases()}";
    }

    private static void TimeFrame()
    {
        _frames++;
        _bareFrames += Assets.ArePicturesMissing ? 1 : 0;
        var now = ProcessorTime.OfThread;
        var collected = GC.GetTotalPauseDuration();
        var frame = (Whole: now - _frameBegan, Drawing: now - _drawingBegan, Collecting: (collected - _collected).TotalMilliseconds);
        _collected = collected;
        if (frame.Whole > _slowest.Whole)
            _slowest = frame;
        if (_isOpening)
            _slowestOpening = Math.Max(_slowestOpening, frame.Whole);
        _frameBegan = now;
    }

    private static async Task Walk(Runtime runtime, int restSeconds)
    {
        runtime.At(FrameStep.Draw, NotePeak);
        runtime.At(FrameStep.Poll, TimeFrame);
        runtime.At(FrameStep.Destroy, static () => _drawingBegan = ProcessorTime.OfThread);
        await Wait.Until(static () => Sight.IsOnMainScreen);
        // Nobody sees the frames before.
        await Wait.NextFrame();
        _slowest = default;
        await Wait.RealSeconds(15);
        Tell("at rest");
        var buttons = Sight.MainButtons.Select(static one => one.Name).Distinct().ToList();
        foreach (var button in buttons)
            await Look(button, () => Press(button));
        foreach (var shortcut in Shortcuts)
            await Look(shortcut, () => ShortcutManager.Instance.StartShortcut(shortcut));
        await Look("map", static () => { });
        foreach (var height in (float[])[150, 400, 1500, 5000])
        {
            await ZoomTo(height);
            await Wait.RealSeconds(2);
            Tell($"map, {height} high");
        }
        await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage);
        await Wait.RealSeconds(5);
        Tell("back in the city");
        await Wait.RealSeconds(restSeconds);
        Tell($"after {restSeconds} s of rest");
        Console.WriteLine($"| all of it, in MB | {ProcessMemory.Describe()} |");
        Console.WriteLine($"| at its highest peak, in MB | {_highestParts} |");
        runtime.Quit();
    }

    // As a hand does: while the camera flies by itself the map keeps the look of its start, and the game never has it fly so far out.
    private static async Task ZoomTo(float height)
    {
        var camera = CameraManager.Instance;
        while (camera.DistanceFromViewPoint != height)
        {
            var (least, most) = (camera.DistanceFromViewPoint * 0.94f, camera.DistanceFromViewPoint * 1.06f);
            StayAwake();
            camera.DistanceFromViewPoint = Math.Clamp(height, least, most);
            await Wait.NextFrame();
        }
    }

    // Some windows open by no button. `HeapRest` would take the player for idle, and hold up the next ones.
    private static void StayAwake() => Fingers.Move(Screen.Size / 2);

    private static async Task Look(string what, Action open)
    {
        StayAwake();
        await GoHome();
        _isOpening = true;
        open();
        await Wait.RealSeconds(1.2);
        _isOpening = false;
        var tabs = Sight.Reachable<Toggle>();
        foreach (var tab in tabs.Take(MostTabs).Where(static one => one.IsAlive()))
        {
            Fingers.Tap(tab);
            await Wait.RealSeconds(0.5);
        }
        Tell(what);
        await GoHome();
    }

    /// <summary>Closes all windows. On a busy machine one may come only after the first step back.</summary>
    public static async Task GoHome()
    {
        do
        {
            UIManager.Instance.ClosePopupAll();
            UIManager.Instance.CloseLayerPopup();
            if (Sight.Scene != Sight.MainScreen && UISceneManager.IsCreated)
                _ = UISceneManager.Instance.OpenScene(Sight.MainScreen);
            await Wait.RealSeconds(0.4);
        } while (!Sight.IsOnMainScreen || Sight.Top != Sight.MainScreen);
    }

    private static void Press(string name)
    {
        if (Sight.MainButtons.FirstOrDefault(one => one.Name == name) is { } button)
            Fingers.Tap(button);
    }

    private static void Tell(string when)
    {
        var opening = _slowestOpening > 0 ? $", {_slowestOpening:F0} ms at most while it opened" : "";
        Console.WriteLine(
            $"| {when} | {Environment.WorkingSet >> 20} MB, at most {_peak >> 20} MB; {Host.PictureBytes >> 20} MB of pictures, {GC.GetGCMemoryInfo().TotalCommittedBytes >> 20} MB for {GC.GetTotalMemory(false) >> 20} MB of objects; slowest frame {_slowest.Whole:F0} ms, {_slowest.Drawing:F0} of them drawing, {_slowest.Collecting:F0} collecting garbage{opening}; {_bareFrames} of {_frames} lacked a picture |"
        );
        (_peak, _slowest, _slowestOpening, _frames, _bareFrames) = (0, default, 0, 0, 0);
    }
}
