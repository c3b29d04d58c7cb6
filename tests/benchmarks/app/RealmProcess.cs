using System.Diagnostics;
using ClientNetwork;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>A realm with the grown city in a process of its own, as `./play --grown` has it, so that its work and memory do not count.</summary>
internal sealed class RealmProcess : IDisposable
{
    private const ushort Port = 28888;

    private readonly Process _process;

    /// <summary>Returns when the realm listens.</summary>
    public RealmProcess()
    {
        string[] arguments =
        [
            Path.Combine(AppContext.BaseDirectory, "../../Realm/release/Realm.dll"),
            "--grown",
            "--port",
            $"{Port}",
            "--data",
            Path.Combine(Game.ContentFolder, "data"),
            "--keep",
            Path.Combine(Folder, "realm.json"),
        ];
        _process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        _process.StandardOutput.ReadLine();
    }

    /// <summary>Holds the kept world, and has room for what the game saves. It goes with the realm.</summary>
    public string Folder { get; } = Directory.CreateTempSubdirectory("realm").FullName;

    /// <summary>Tells the game that has just been started where this realm is.</summary>
    public void Introduce()
    {
        NetworkRun.Current.ConnectionInfo.GatewayPort = Port;
        ClientData.ConfigBase = $"http://127.0.0.1:{Port + 1}";
    }

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
