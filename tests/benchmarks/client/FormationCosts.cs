using System.Diagnostics;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Moves a slider of the formation window, in the whole game without a window. Aim: a step under 1 ms. Run with `formation`.
/// </summary>
internal static class FormationCosts
{
    private const int Steps = 1000;

    public static int Run() => WholeGame.Play(Measure);

    private static void Measure(Runtime runtime)
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        var target = home + new System.Numerics.Vector2(50, 0);
        UIOrganizeTroopPopup.Open(new MarchPlan(target, null, ETargetType.Action, null, [home, target])).Forget();
        runtime.Run(2, 1 / 60.0);
        var formation = ((UIOrganizeTroopPopup)UIManager.Instance.GetLastOpenedPopup()!).Formation;
        List<double> times = [];
        for (var step = 0; step < Steps; step++)
        {
            var start = Stopwatch.GetTimestamp();
            formation.SetAmount(formation.Rows[0], step);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            runtime.Step();
        }
        times.Sort();
        Console.WriteLine($"| a slider step, with {formation.Rows.Count} kinds of soldiers | {times[Steps / 2]:F3} ms |");
    }
}
