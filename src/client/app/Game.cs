using Engine;

namespace Verdanth;

/// <summary>Starts the game on the host that it is given: a window, or nothing at all in tests.</summary>
public static class Game
{
    public const string Name = "Verdanth";

    private static readonly Color Night = Color.Parse("#26304a");

    /// <summary>The cooked content: beside the program, or where the project's own build puts it.</summary>
    public static string ContentFolder
    {
        get
        {
            var beside = Path.Combine(AppContext.BaseDirectory, "content");
            return Directory.Exists(beside) ? beside : Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../content"));
        }
    }

    /// <summary>Shows the scene as soon as it is loaded; without one the game begins as a player knows it.</summary>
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
