/*
 * Compares how long a request waits for its answer in two realms that differ only in their keep
 * file. `Run` calls `Measure` once without and once with a file, and prints both results as table
 * rows. Within `Measure`, requests go one at a time: each is posted to the realm's thread, and the
 * caller sleeps until the outbox entry added behind it runs.
 */
using System.Diagnostics;
using NetworkMessage;
using Realm;

namespace Tests.Benchmarks;

/// <summary>`keeping`: how much later an answer leaves the realm because what it tells is on the disk first, with the grown city.</summary>
internal static class KeepingCosts
{
    private const int Requests = 1000;
    private const int EarlierRequests = 500;

    public static int Run()
    {
        var folder = Directory.CreateTempSubdirectory("keeping").FullName;
        var (middle, slow) = Measure(null);
        var (keptMiddle, keptSlow) = Measure(Path.Combine(folder, "realm.db"));
        // `Measure` disposes its realm on return, so the realm is gone before the folder that
        // holds its file.
        Directory.Delete(folder, recursive: true);
        Console.WriteLine($"| nothing is kept | the middle request {middle:F2} ms, 95 of 100 {slow:F2} ms |");
        Console.WriteLine($"| kept | the middle request {keptMiddle:F2} ms, 95 of 100 {keptSlow:F2} ms |");
        return 0;
    }

    private static (double Middle, double Slow) Measure(string? file)
    {
        using var realm = new RealmHost(
            new RealmOptions
            {
                Grown = true,
                IsLively = true,
                HasWars = true,
                KeepFile = file,
                Log = static _ => { },
            }
        );
        using var answered = new SemaphoreSlim(0);
        Realm.Player player = null!;
        Ask(() => player = realm.CreatePlayer(7, "", ECivilizationType.None));
        var gift = StuffData.Of(ECurrencyType.Food, 1);
        var times = new List<double>();
        for (var request = 0; request < EarlierRequests + Requests; request++)
        {
            var start = Stopwatch.GetTimestamp();
            Ask(() => realm.Wallet.Give(player, [gift]));
            // The first 500 requests run but aren't counted, which leaves exactly 1000 times.
            // Sorted, the middle is at index 500 and the 95 of 100 at 1000 * 95 / 100 = 950.
            if (request >= EarlierRequests)
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        times.Sort();
        return (times[Requests / 2], times[Requests * 95 / 100]);

        void Ask(Action request)
        {
            realm.Post(() =>
            {
                request();
                realm.Outbox.Add(() => answered.Release());
            });
            answered.Wait();
        }
    }
}
