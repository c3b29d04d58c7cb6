using System.Diagnostics;
using System.Text.RegularExpressions;
using ClientNetwork;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// A realm with the grown city in a process of its own, as `./play --grown` has it, so that its work and memory do not count.
/// </summary>
internal sealed class RealmProcess : IDisposable
{
    private readonly Process _process;
    private readonly bool _isKept;
    private readonly ushort _port,
        _configPort;

    /// <summary>Returns when the realm listens. One with a folder of its own is the same at each run, as a returning player's.</summary>
    public RealmProcess(string? folder = null)
    {
        _isKept = folder is not null;
        Folder = folder is null ? Directory.CreateTempSubdirectory("realm").FullName : Directory.CreateDirectory(folder).FullName;
        string[] arguments =
        [
            Path.Combine(AppContext.BaseDirectory, "../../Realm/release/Realm.dll"),
            "--grown",
            "--port",
            "0",
            "--data",
            Path.Combine(Game.ContentFolder, "data"),
            "--keep",
            Path.Combine(Folder, "realm.json"),
        ];
        _process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        var ports = Regex.Matches(_process.StandardOutput.ReadLine()!, @"\d+");
        (_port, _configPort) = (ushort.Parse(ports[0].Value), ushort.Parse(ports[1].Value));
    }

    /// <summary>Holds the kept world, and has room for what the game saves.</summary>
    public string Folder { get; }

    /// <summary>Tells the game that has just been started where this realm is.</summary>
    public void Introduce()
    {
        NetworkRun.Current.ConnectionInfo.GatewayPort = _port;
        ClientData.ConfigBase = $"http://127.0.0.1:{_configPort}";
    }

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
        if (!_isKept)
            Directory.Delete(Folder, recursive: true);
    }
}
