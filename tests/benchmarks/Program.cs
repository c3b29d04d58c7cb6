using Tests.Benchmarks;

// Whole frames need a window and one process; everything else is measured piece by piece.
if (args is ["frames"])
    return FrameCosts.Run();
if (args is ["scenes"])
    return Verdanth.Benchmarks.SceneCosts.Run();
if (args is ["start", .. var restarts])
    return StartCosts.Run(restarts is [var count] ? int.Parse(count) : 50);
if (args is ["tools"])
    return ToolsAndQuests.Run();
if (args is ["formation"])
    return FormationCosts.Run();
if (args is ["troops", .. var crowd])
    return TroopCosts.Run(crowd is [var troops] ? [(int.Parse(troops), 0)] : BattleBenchmarks.Crowds);
if (args is ["fights"])
    return BattleBenchmarks.MeasureMemory();
if (args is ["shop"])
    return ShopCosts.Run();
if (args is ["city"])
    return CityCosts.Run();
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
if (args is ["mail"])
    return MailCosts.Run();
if (args is ["bag"])
    return BagCosts.Run();
if (args is ["popups", .. var rounds])
    return PopupMemory.Run(rounds is [var times] ? int.Parse(times) : 1000);
if (args is ["play" or "luck", .. var hour])
    return HourOfPlay.Run(
        hour.Length > 0 ? int.Parse(hour[0]) : 60,
        hour.Length > 1 ? int.Parse(hour[1]) : 1,
        hasBadLuck: args[0] == "luck"
    );
BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(System.Reflection.Assembly.GetExecutingAssembly()).Run(args);
return 0;
