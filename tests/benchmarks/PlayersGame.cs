using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// The game as a player has it: in a window, on the clock that runs by itself, beside the grown city's realm in a process of its own.
/// </summary>
internal static class PlayersGame
{
    /// <summary>Runs until the measurement quits the game.</summary>
    /// <param name="isReturning">
    /// The realm has kept its world since the last such game, and what that one asked for at its start is read ahead.
    /// </param>
    /// <param name="begins">Called when the realm listens: the game's own start begins here.</param>
    public static int Play(string title, Func<Runtime, Task> measure, bool isReturning = false, Action? begins = null)
    {
        // Not a temporary folder: like a player's, every start but the first learns from the one before.
        var learned = Path.Combine(AppContext.BaseDirectory, "..");
        using var realm = new RealmProcess(isReturning ? Path.Combine(learned, "realm") : null);
        begins?.Invoke();
        HeadStart.Begin(learned);
        using var runtime = Game.Start(
            new RuntimeOptions
            {
                Host = new WindowHost(title),
                ContentFolder = Game.ContentFolder,
                DataFolder = realm.Folder,
                StartList = isReturning ? Path.Combine(learned, HeadStart.AssetList) : null,
            }
        );
        realm.Introduce();
        measure(runtime).Forget();
        runtime.RunUntilQuit();
        return 0;
    }
}
