/*
 * Runs one measurement, chosen by the first word of the command line, and returns its exit code.
 * The start measurement is tried first; RunOther then goes through the remaining words and hands
 * what matches none of them to BenchmarkDotNet. Patterns that end in ".." accept further
 * arguments, which Number reads by position; a pattern without it matches only when nothing else
 * follows.
 */
using Tests.Benchmarks;

// "start 5 way" gives 5 restarts; "start way" gives 0, because "way" stands in the number's place
// and doesn't parse.
if (args is ["start", ..])
    return Verdanth.Benchmarks.StartCosts.Run(restarts: Number(1, 0), isWayOnly: args.Contains("way"));
return RunOther();

// Apart, since its compilation would count as part of the start.
int RunOther()
{
    // Whole frames need a window and one process; everything else is measured piece by piece.
    if (args is ["frames"])
        return FrameCosts.Run();
    if (args is ["balance"])
        return BalanceCurve.Run();
    if (args is ["scenes", ..])
        return Verdanth.Benchmarks.SceneCosts.Run(Number(1, 1280), Number(2, 720));
    if (args is ["painted", ..])
        return Verdanth.Benchmarks.SceneCosts.CountPainted(Number(1, 1920), Number(2, 1080));
    if (args is ["touch", ..])
        return Verdanth.Benchmarks.TouchCosts.Run(args.ElementAtOrDefault(1));
    if (args is ["tour", ..])
        return Verdanth.Benchmarks.TourCosts.Run(restSeconds: Number(1, 30));
    if (args is ["tools"])
        return ToolsAndQuests.Run();
    if (args is ["tutorial"])
        return TutorialCosts.Run();
    if (args is ["formation"])
        return FormationCosts.Run();
    // "troops 500" measures the single pair (500, 0). With no number, or more than one, the crowds
    // of BattleBenchmarks are used. Unlike Number, int.Parse throws on a word.
    if (args is ["troops", .. var crowd])
        return TroopCosts.Run(crowd is [var troops] ? [(int.Parse(troops), 0)] : BattleBenchmarks.Crowds);
    if (args is ["fights"])
        return BattleBenchmarks.MeasureMemory();
    if (args is ["shop"])
        return ShopCosts.Run();
    if (args is ["city"])
        return CityCosts.Run();
    if (args is ["chat", "window"])
        return ChatCosts.FloodWindow();
    if (args is ["chat"])
        return ChatCosts.Flood();
    if (args is ["visits"])
        return ChatCosts.Visit();
    if (args is ["stage", .. var how])
        return StageCosts.Run(hasWindow: how is ["window"]);
    if (args is ["alliance"])
        return AllianceCosts.Run();
    if (args is ["adventure"])
        return AdventureCosts.Run();
    if (args is ["events"])
        return EventCosts.Run();
    if (args is ["land"])
        return LandCosts.Run();
    if (args is ["keeping"])
        return KeepingCosts.Run();
    if (args is ["mail"])
        return MailCosts.Run();
    if (args is ["bag"])
        return BagCosts.Run();
    if (args is ["popups", .. var rounds])
        return PopupMemory.Run(rounds is [var times] ? int.Parse(times) : 1000);
    // The numbers go by place, while "blind" is found anywhere: "play 30 blind" keeps the usual 1
    // for the second number.
    if (args is ["play", ..])
        return MemoryRun.Run(Number(1, 60), Number(2, 1), searchMinutes: Number(3, 240), isBlind: args.Contains("blind"));
    if (args is ["luck", ..])
        return LuckRun.Run(Number(1, 60), Number(2, 1), isTraced: args.Contains("trace"), isDeadly: args.Contains("deaths"));
    // The arguments are passed on whole, so BenchmarkDotNet's own filters and options work here.
    BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(System.Reflection.Assembly.GetExecutingAssembly()).Run(args);
    return 0;
}

// Place 0 is the measurement's name. A missing argument is null, which fails to parse like any
// other non-number and gives the usual value.
int Number(int place, int usual) => int.TryParse(args.ElementAtOrDefault(place), out var number) ? number : usual;
