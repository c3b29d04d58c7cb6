namespace Verdanth;

/// <summary>Starts the game in the given host: a window, or nothing at all in tests.</summary>
public static class Game
{
    public const string Name = "Verdanth";

    // The colour of the window where nothing is drawn.
    private static readonly Color Night = Color.Parse("#26304a");

    /// <summary>The folder with the cooked content: beside the program, or in the project's build folder.</summary>
    public static string ContentFolder
    {
        get
        {
            var beside = Path.Combine(AppContext.BaseDirectory, "content");
            return Directory.Exists(beside) ? beside : Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../content"));
        }
    }

    /// <summary>Starts the game and opens a scene: the given one, or the start-up scene for null.</summary>
    public static Runtime Start(RuntimeOptions options, string? scene = null)
    {
        var runtime = Runtime.Start(options);
        DataManager.Register();
        Drawing.Current.Background = Night;
        scene ??= "GameStartup";
        if (Assets.Has<SceneFile>(scene))
            runtime.Scenes.LoadScene(scene);
        else
            Log.Error($"There is no scene {scene} in {options.ContentFolder}");
        return runtime;
    }
}
