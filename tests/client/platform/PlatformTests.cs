/*
 * Checks two things that the client keeps in files: the local account, with its copy for the case
 * of damage, and the trace of where time goes. The account tests make an account, disturb its
 * files and expect Read to return the same account or to throw. The trace test records events
 * between Start and Stop and reads them back as JSON. TraceWriter is static, so Dispose stops it
 * even after a failed test.
 */
using System.Diagnostics;
using System.Text.Json;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public sealed class PlatformTests : ClientTest
{
    /// <summary>
    /// The test framework makes a new instance for each test, so no test sees another's files.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("verdanth-platform").FullName;

    public override void Dispose()
    {
        // Stops the trace first, as its file lies in the folder that is deleted below.
        TraceWriter.Stop();
        base.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void The_account_stays_and_only_its_user_can_read_it()
    {
        // The folder "player" does not exist yet, so Make has to create it.
        var path = Path.Combine(_folder, "player", "account.json");
        var first = LocalAccount.Make(path, Log.Error);
        Assert.Equal(first, LocalAccount.Read(path, Log.Error));
        Assert.NotEqual(first, LocalAccount.Make(path + ".other", Log.Error));
        // Keeps the token out of logs and messages that print the account.
        Assert.DoesNotContain(first.Token, first.ToString());
        // Windows has no Unix file modes, and asking for one there throws.
        if (OperatingSystem.IsWindows())
            return;
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(path));

        // A file that was copied from another computer may be readable for all users.
        File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.OtherRead);
        Assert.Equal(first, LocalAccount.Read(path, Log.Error));
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(path));
    }

    [Theory]
    [InlineData("account.json")]
    [InlineData("account.json.copy")]
    public void Of_two_files_either_may_be_damaged(string damaged)
    {
        var path = Path.Combine(_folder, "account.json");
        var made = LocalAccount.Make(path, Log.Error);
        // Overwrites one of the two files with zeros. Read must take the account from the other
        // and also repair the damaged one, which the last check shows.
        File.WriteAllBytes(Path.Combine(_folder, damaged), new byte[90]);
        Assert.Equal(made, LocalAccount.Read(path, Log.Error));
        Assert.Equal(File.ReadAllText(path), File.ReadAllText(path + ".copy"));
    }

    /// <summary>A new account would lead to an empty city.</summary>
    [Fact]
    public void An_account_that_is_locked_is_not_replaced()
    {
        var path = Path.Combine(_folder, "account.json");
        var made = LocalAccount.Make(path, Log.Error);
        // The copy is not locked, yet Read must throw rather than make a new account.
        using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Throws<IOException>(() => LocalAccount.Read(path, Log.Error));
        Assert.Equal(made, LocalAccount.Read(path, Log.Error));
    }

    [Fact]
    public void A_trace_tells_what_took_the_time()
    {
        var path = Path.Combine(_folder, TraceWriter.FileName);
        // This scope opens before the trace starts and closes after it, so it must leave no event.
        using (TraceWriter.Scope("before"))
            TraceWriter.Start(path);
        var clock = Stopwatch.StartNew();
        // The quotes in the name check that it is escaped in the JSON.
        using (TraceWriter.Scope("load \"all\""))
            Thread.Sleep(2);
        // Taken outside the scope, so it is an upper limit for the recorded time. The lower one is
        // the sleep: 2 ms are 2000 microseconds.
        var most = clock.Elapsed.TotalMicroseconds;
        Runtime.Step();
        var worker = new Thread(() => TraceWriter.Mark("there")) { Name = "reader" };
        worker.Start();
        // The mark must be made before Stop, or it would be missing like "after".
        worker.Join();
        TraceWriter.Count("objects", 3);
        TraceWriter.Stop();
        TraceWriter.Mark("after");

        using var trace = JsonDocument.Parse(File.ReadAllText(path));
        var events = trace.RootElement.GetProperty("traceEvents").EnumerateArray().ToLookup(one => one.GetProperty("name").GetString()!);
        var load = Assert.Single(events["load \"all\""]);
        Assert.Equal("X", load.GetProperty("ph").GetString());
        Assert.InRange(load.GetProperty("dur").GetDouble(), 2000, most);
        Assert.NotEqual(load.GetProperty("tid").GetInt32(), events["there"].Single().GetProperty("tid").GetInt32());
        Assert.Equal(["main", "reader"], events["thread_name"].Select(one => one.GetProperty("args").GetProperty("name").GetString()));
        Assert.Equal(3, events["objects"].Single().GetProperty("args").GetProperty("value").GetDouble());
        Assert.Empty(events["before"].Concat(events["after"]));
    }
}
