using System.Globalization;
using Engine;
using Verdanth;

// Verdanth [--log] [--capture FILE [--after SECONDS]]; --log writes every message to the log.
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

try
{
    var runtime = Runtime.Start(new RuntimeOptions
    {
        Host = new WindowHost("Verdanth"),
        DataFolder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "verdanth"),
    });
    NetworkRun.Current.LogsTraffic = args.Contains("--log");
    GameStarter.GameState = GameStarter.EGameState.Ingame;
    LogIn().Forget();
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

static async Task LogIn()
{
    await BWKelvarManager.Instance.Initialize();
    var result = await NetworkManager.Instance.Connect("127.0.0.1", "", GatewayConnector.EConnectionMode.Auth);
    Log.Info(result.Success ? "The game server has told everything." : "The game server cannot be reached.");
}
