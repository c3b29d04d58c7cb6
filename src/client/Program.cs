using System.Globalization;
using Engine;

// Verdanth [--watch] [--capture FILE [--after SECONDS]]
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

try
{
    var runtime = Runtime.Start(new RuntimeOptions { Host = new WindowHost("Verdanth"), WatchContent = args.Contains("--watch") });
    Drawing.Current.Background = Color.Parse("#26304a");
    if (Option("--capture") is { } file)
    {
        var after = double.Parse(Option("--after") ?? "1", CultureInfo.InvariantCulture);
        new SceneObject("Capture").Run(async token =>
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
