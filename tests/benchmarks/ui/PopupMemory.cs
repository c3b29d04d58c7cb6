/*
 * Compares the memory in use before and after many rounds of opening and closing the same ten
 * popups. Run starts a runtime, loads tables and settings, plays the warm rounds, takes a reading,
 * plays the wanted rounds and takes another; it prints both and leaves the verdict to the reader.
 * Popups that do not open or close in time end the run with an exception.
 */
using DataCenter;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Opens and closes ten popups again and again; afterwards memory must be as it was. Run with `popups` and, if wanted, a number of rounds.
/// </summary>
internal static class PopupMemory
{
    private const int WarmRounds = 50;

    // Some come from a pool, the others are made anew.
    private static readonly string[] Popups =
    [
        "ErrorMessageNotice",
        "UISimpleExitPopup",
        "UIServerClosePopup",
        "UIStuffUseNoticePopup",
        "NormalRewardPopup",
        "UIGameSettingPopup",
        "UINormalSettingPopup",
        "UILanguageSettingPopup",
        "UITryAccountClosePopup",
        "CommunityPopup",
    ];

    public static int Run(int rounds)
    {
        using var runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, ContentFolder = Game.ContentFolder });
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        foreach (var file in Directory.GetFiles(Path.Combine(Game.ContentFolder, "settings")))
            Assets.Get<AssetSingletonBase>(Path.GetFileNameWithoutExtension(file)).Value?.Initialize();
        // What the first openings allocate once and keep is then part of the first reading, and
        // does not pass for growth.
        Open(runtime, WarmRounds);
        var (objects, process) = Memory();
        Open(runtime, rounds);
        var (objectsAfter, processAfter) = Memory();
        Console.WriteLine($"| {rounds} rounds of ten popups: objects | {objects / 1024:N0} -> {objectsAfter / 1024:N0} KB |");
        Console.WriteLine($"| the whole process | {process / 1024:N0} -> {processAfter / 1024:N0} KB |");
        return 0;
    }

    private static void Open(Runtime runtime, int rounds)
    {
        var ui = UIManager.Instance;
        for (; rounds > 0; rounds--)
        {
            // The callbacks add the popups in whatever order they come. A null counts towards the
            // ten but fails the test of its state, so it ends in the exception too.
            var opened = new List<UIPopupBase?>();
            foreach (var popup in Popups)
                ui.OpenPopupAsync<UIPopupBase>(popup).Then(opened.Add);
            Expect(
                runtime.RunUntil(() => opened.Count == Popups.Length && opened.TrueForAll(one => one?.State == UIBase.EState.Opened), 5),
                "open"
            );
            ui.ClosePopupAll();
            Expect(runtime.RunUntil(() => !ui.HasOpened<UIBase>(), 5), "close");
        }
    }

    private static void Expect(bool done, string what)
    {
        if (!done)
            throw new InvalidOperationException($"The popups do not {what}");
    }

    private static (long Objects, long Process) Memory()
    {
        // Taken before GetTotalMemory(true) forces a collection; both readings keep this order and
        // so can be compared.
        var process = ProcessMemory.Take();
        return (GC.GetTotalMemory(true), process);
    }
}
