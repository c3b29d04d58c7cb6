/*
 * Starts the client from its command line and returns the exit code: 0 after a normal end, 1 on a
 * NoWindowException. It first settles the data folder, which the head start, the remembered
 * window, the log and the trace share. It then creates the window host and starts either the game
 * or a single template. The remaining switches are applied after that start, before RunUntilQuit
 * takes over.
 */
using System.Globalization;
using Verdanth;

if (args is ["--help", ..])
{
    Console.WriteLine(
        """
        Verdanth [options]
          --size 1280x720      the window's size; that of the last time unless given
          --grown              keeps what it saves apart, as the grown city's
          --port N             where the gateway listens on this computer, and the server configuration on the port after it
          --scene ADDRESS      begins with this scene
          --template ADDRESS   shows only this template, or the popup of that id
          --capture FILE       saves a picture and ends
          --after SECONDS      how long the picture waits; 1 unless given
          --watch              takes over changed content while it runs
          --trace              writes where the time goes to profile.json, beside the saved files
          --frames             logs each frame over 33 ms, with what held it up
          --log                writes every message from and to the servers to the log
        """
    );
    return 0;
}

var folder = Device.FolderFor(Game.Name);
// Must precede every use of the folder, or files of the two cities would mix.
if (args.Contains("--grown"))
    folder = GrownFolder.In(folder);
HeadStart.Begin(folder);

// Takes the argument after the first match; null if the name is absent or comes last.
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;
// "1280x720" splits into 1280 and 720; anything but two whole numbers falls back to window.txt.
var host =
    Option("--size")?.Split('x') is [var wide, var high] && int.TryParse(wide, out var width) && int.TryParse(high, out var height)
        ? new WindowHost(Game.Name, width, height)
        : new WindowHost(Game.Name, memory: Path.Combine(folder, "window.txt"));

try
{
    var options = new RuntimeOptions
    {
        Host = host,
        ContentFolder = Game.ContentFolder,
        WatchContent = args.Contains("--watch"),
        DataFolder = folder,
        StartList = Path.Combine(folder, HeadStart.AssetList),
    };
    Log.ToFile(Path.Combine(options.DataFolder, "log.txt"));
    Runtime runtime;
    if (Option("--template") is { } template)
    {
        runtime = Runtime.Start(options with { StartList = null });
        Preview.Show(template);
    }
    else
        runtime = Game.Start(options, Option("--scene"));
    if (args.Contains("--trace"))
        TraceWriter.Start(Path.Combine(options.DataFolder, TraceWriter.FileName));
    if (args.Contains("--frames"))
        Runtime.Part<SlowFrames>();
    NetworkRun.Current.LogsTraffic = args.Contains("--log");
    // Only 0 to 65535 parses; otherwise LocalPort stays as it was.
    if (ushort.TryParse(Option("--port"), out var port))
        ClientData.LocalPort = port;

    if (Option("--capture") is { } file)
    {
        // The invariant culture reads "0.5" alike on every system; text that is no number throws
        // and ends the run.
        var after = double.Parse(Option("--after") ?? "1", CultureInfo.InvariantCulture);
        var camera = new SceneObject("Capture");
        camera.MakePersistent();
        camera.Run(async token =>
        {
            await Wait.RealSeconds(after, token);
            runtime.Host.Capture(file);
            runtime.Quit();
        });
    }
    runtime.RunUntilQuit();
    return 0;
}
catch (NoWindowException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
finally
{
    // Also runs without --trace and after a failed start, so Stop must cope with no trace begun.
    TraceWriter.Stop();
    Log.ToFile(null);
}
