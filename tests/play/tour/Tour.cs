using System.Numerics;
using DataCenter;
using Engine;
using Verdanth;

namespace Tests.Play;

/// <summary>
/// `tools/tour` plays all walks of the game in one language, and looks at each picture's window in several sizes, all named in the
/// environment. Each window that a walk passes leaves pictures of its own.
/// </summary>
internal static class Tour
{
    private const double SettleSeconds = 0.3;
    private const int FramesToResize = 4;

    private static readonly string[] Sizes = (Environment.GetEnvironmentVariable("TOUR_SIZES") ?? "1280x720").Split(' ');
    private static readonly HashSet<string> Seen = [];
    private static UIBase? _front;
    private static double _frontSince;

    public static string? Folder { get; } = Environment.GetEnvironmentVariable("TOUR_FOLDER");
    public static string? Language { get; } = Environment.GetEnvironmentVariable("TOUR_LANGUAGE");
    public static Vector2 FirstSize => SizeOf(Sizes[0]);
    public static string FirstFolder => Path.Combine(Folder!, Sizes[0]);
    public static bool IsOn => Folder is not null;

    /// <summary>Called in each frame: notes how long the window in front has been there.</summary>
    public static void Watch()
    {
        var front = Inspection.Front;
        if (front != _front)
            (_front, _frontSince) = (front, GameClock.RealTime);
    }

    /// <summary>Called before each touch: looks at a window that has stood in front for a moment, once at each kind.</summary>
    public static void Pass(Runtime runtime)
    {
        var front = Inspection.Front;
        if (front is null || front != _front || GameClock.RealTime - _frontSince < SettleSeconds || !Seen.Add(Inspection.NameOf(front)))
            return;
        var name = $"passed/{Inspection.NameOf(front)}";
        runtime.Host.Capture(Path.Combine(FirstFolder, name + ".png"));
        LookAt(runtime, name);
    }

    /// <summary>Inspects what the picture shows, then takes and inspects it in the other sizes.</summary>
    public static void LookAt(Runtime runtime, string picture)
    {
        if (Inspection.Front is not { } front)
            return;
        Seen.Add(Inspection.NameOf(front));
        Note(front, $"{Sizes[0]}/{picture}");
        // What is being dragged would be left behind.
        if (Fingers.AllDown.Any())
            return;
        foreach (var size in Sizes[1..])
        {
            Resize(runtime, size);
            if (Inspection.Front != front)
                break;
            runtime.Host.Capture(Path.Combine(Folder!, size, picture + ".png"));
            Note(front, $"{size}/{picture}");
        }
        if (Sizes.Length > 1)
            Resize(runtime, Sizes[0]);
    }

    // Writes down which window a picture shows, and what is wrong with it.
    private static void Note(UIBase front, string picture)
    {
        // A panel on the map and the popup that belongs to it stand side by side.
        if (UIManager.Instance.GetLastOpenedUI<UILayerPopupBase>() is { State: UIBase.EState.Opened } panel && panel != front)
            Note(panel, picture);
        var window = Inspection.NameOf(front);
        File.AppendAllLines(FileOf("seen"), [$"{window}\t{picture}"]);
        File.AppendAllLines(
            FileOf("faults"),
            Inspection.Of(front, Path.Combine(Folder!, picture + ".png")).ConvertAll(fault => $"{window}\t{fault}\t{picture}")
        );
        if (!File.Exists(FileOf("all")))
            File.WriteAllLines(FileOf("all"), AllWindows);
    }

    private static IEnumerable<string> AllWindows =>
        [
            .. DataContext.Tables.UIPopup.DataList.ToList().ConvertAll(row => row.Id),
            .. DataContext.Tables.UILayerPopup.DataList.ToList().ConvertAll(row => row.Id),
            .. DataContext.Tables.Scene.DataList.ToList().ConvertAll(row => row.Id),
        ];

    private static string FileOf(string kind) => Path.Combine(Folder!, $"{Environment.ProcessId}.{kind}");

    private static void Resize(Runtime runtime, string name)
    {
        var size = SizeOf(name);
        Screen.Resize((int)size.X, (int)size.Y);
        runtime.RunUntil(() => Screen.Size == size, 1);
        runtime.Step(FramesToResize);
    }

    private static Vector2 SizeOf(string size)
    {
        var sides = size.Split('x');
        return new Vector2(int.Parse(sides[0]), int.Parse(sides[1]));
    }
}
